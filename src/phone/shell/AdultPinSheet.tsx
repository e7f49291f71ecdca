/*
 * Draws the PIN sheet from the state of the adult lock, which lives outside this component: a
 * pending request opens it, typed digits go to the lock and come back as the field's value, and
 * both the button and the keyboard's submit ask for the check. Closing the sheet and pressing
 * cancel end in the same call. The component itself decides only when the field takes the focus.
 */
import { useEffect, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, TextInput, View } from 'react-native';
import { cancelPin, checkPin, typePin, useAdultLock } from '@/data/adultLock';
import { PIN_LENGTH } from '@/data/adultMode';
import { BottomSheet } from '@/phone/ui/BottomSheet';
import { Button } from '@/phone/ui/Button';
import { LockIcon } from '@/phone/ui/icons';
import { colors, fonts, mradius, mtype, space, TOUCH, text } from '@/phone/ui/theme';

/** A field that takes the focus while the sheet moves pulls the page along. */
const FOCUS_MS = 260;

/** Asks for the PIN of adult content, over whichever page. The phone's interface has it once. */
export function AdultPinSheet() {
  const { t } = useTranslation();
  const { awaitsPin, digits, isBusy, errorKey } = useAdultLock();
  // Only null means that nobody waits for a PIN; another value, even a falsy one, opens the sheet.
  const isOpen = awaitsPin !== null;
  // cancelPin is the cleanup here, not the effect: it runs when the sheet is unmounted, so that no
  // request stays open without a sheet to answer it.
  useEffect(() => cancelPin, []);
  const field = useRef<TextInput>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: who was refused types again
  useEffect(() => {
    if (!isOpen) return;
    // Waits until the sheet has come to rest. A change of errorKey starts the wait again, which
    // brings the focus back to the field after a refusal.
    const timer = setTimeout(() => field.current?.focus(), FOCUS_MS);
    // A sheet closed within the 260 ms must not focus its field afterwards.
    return () => clearTimeout(timer);
  }, [isOpen, errorKey]);
  return (
    <BottomSheet
      isOpen={isOpen}
      onClose={cancelPin}
      icon={<LockIcon size={20} color={colors.accent} />}
      title={t('adult.pinTitle')}
      hint={t('adult.pinBody')}
    >
      <View style={styles.form}>
        <TextInput
          ref={field}
          accessibilityLabel={t('adult.pinTitle')}
          value={digits}
          onChangeText={typePin}
          onSubmitEditing={checkPin}
          blurOnSubmit={false}
          secureTextEntry
          inputMode="numeric"
          autoComplete="one-time-code" // else a browser offers to keep it as a password
          placeholder={'•'.repeat(PIN_LENGTH)}
          placeholderTextColor={colors.outline}
          style={styles.field}
        />
        {errorKey && (
          <Text role="alert" style={styles.error}>
            {t(errorKey)}
          </Text>
        )}
        <View style={styles.buttons}>
          <View style={styles.button}>
            <Button kind="ghost" label={t('common.cancel')} onPress={cancelPin} />
          </View>
          <View style={styles.button}>
            <Button
              label={t('adult.unlock')}
              busy={isBusy}
              disabled={digits.length < PIN_LENGTH}
              onPress={checkPin}
            />
          </View>
        </View>
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  form: { gap: space.md, padding: space.md },
  field: {
    minHeight: TOUCH + 12,
    borderWidth: 1,
    borderColor: colors.outline,
    borderRadius: mradius.md,
    color: colors.textPrimary,
    fontFamily: fonts.mono,
    fontSize: mtype.hero,
    letterSpacing: 14,
    paddingLeft: 14, // as wide as what follows the last one
    textAlign: 'center',
    outlineStyle: 'none' as never,
  },
  error: { ...text.error, textAlign: 'center' },
  buttons: { flexDirection: 'row', gap: space.sm },
  button: { flex: 1 },
});
