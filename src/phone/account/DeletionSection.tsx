/*
 * Leads to the deletion of the account in stages: a button, a dialog, and then a form that takes
 * the button's place. The dialog deletes nothing, it only opens the form. There the hook holds the
 * password and the typed word, and its `confirm` does the work.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { useAccountDeletion } from '@/data/account/accountDeletion';
import { Button } from '@/phone/ui/Button';
import { ConfirmDialog } from '@/phone/ui/ConfirmDialog';
import { FormError } from '@/phone/ui/ErrorText';
import { Field } from '@/phone/ui/Field';
import { Block, Section } from '@/phone/ui/Section';
import { text } from '@/phone/ui/theme';

/** The account goes for good: it asks, and then wants a word typed. */
export function DeletionSection() {
  const { t } = useTranslation();
  // Two states for two stages: this one for the dialog, the next for the form.
  const [isAsking, setAsking] = useState(false);
  const [isOpen, setOpen] = useState(false);
  // The form replaces button and dialog alike. Cancelling brings the button back, while the
  // dialog's own state is kept here.
  if (isOpen) return <DeletionForm onCancel={() => setOpen(false)} />;
  return (
    <View style={styles.link}>
      <Button kind="danger" label={t('settings.deleteAccount')} onPress={() => setAsking(true)} />
      <ConfirmDialog
        isOpen={isAsking}
        onClose={() => setAsking(false)}
        title={t('settings.deleteAccountTitle')}
        body={t('settings.deleteAccountBody')}
        confirmLabel={t('settings.deleteAccount')}
        onConfirm={() => setOpen(true)}
      />
    </View>
  );
}

/**
 * Mounted only after the dialog was confirmed, so its hook doesn't run for those who merely open
 * the page.
 */
function DeletionForm({ onCancel }: { onCancel: () => void }) {
  const { t } = useTranslation();
  // `word` is what has to be typed, and `typed` is what stands in the field. They aren't compared
  // here: `confirm` gets every press.
  const { hasPassword, password, setPassword, word, typed, setTyped, isBusy, errorKey, confirm } =
    useAccountDeletion();
  // An account without a password gets no field for one, and the cursor starts in the word's field
  // instead. Enter there does the same as the red button.
  return (
    <Section title={t('settings.dangerZone')} note={t('settings.deleteAccountSub')}>
      <Block>
        <Text style={text.body}>
          {t(hasPassword ? 'settings.deleteAccountPassword' : 'settings.deleteAccountNoPassword')}
        </Text>
        {hasPassword && (
          <Field
            autoFocus
            secureTextEntry
            autoComplete="current-password"
            label={t('settings.password')}
            value={password}
            onChangeText={setPassword}
          />
        )}
        <Field
          autoFocus={!hasPassword}
          label={t('settings.deleteAccountTypeWord', { word })}
          value={typed}
          onChangeText={setTyped}
          onSubmitEditing={confirm}
        />
        <FormError messageKey={errorKey} />
        <Button kind="danger" busy={isBusy} label={t('settings.deleteAccountConfirm')} onPress={confirm} />
        <Button kind="link" label={t('common.cancel')} onPress={onCancel} />
      </Block>
    </Section>
  );
}

const styles = StyleSheet.create({ link: { alignItems: 'center' } });
