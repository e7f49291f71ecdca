/*
 * Takes the code a television shows and sends it through `useTvCode`, which holds the code, the
 * state of the form and the outcome. A guest sees the same row, but disabled and with another
 * explanation.
 */
import { useTranslation } from 'react-i18next';
import { useIsSignedIn } from '@/app/session';
import { useTvCode } from '@/data/account/tvCode';
import { Button } from '@/phone/ui/Button';
import { FormError } from '@/phone/ui/ErrorText';
import { Field } from '@/phone/ui/Field';
import { LiveIcon } from '@/phone/ui/icons';
import { IconTile, Row } from '@/phone/ui/Row';
import { Block, Section } from '@/phone/ui/Section';
import { colors } from '@/phone/ui/theme';

/** Signs a television in to this account by the code on its screen. */
export function LinkTvSection() {
  const { t } = useTranslation();
  const isSignedIn = useIsSignedIn();
  // Called before the guest is turned away, as hooks must run in the same order at each drawing.
  const { code, type, isOpen, turn, isDone, isBusy, errorKey, send } = useTvCode();
  // Shared by both rows, so they look alike for guests and users.
  const head = {
    icon: (
      <IconTile>
        <LiveIcon size={18} color={colors.accent} />
      </IconTile>
    ),
    title: t('settings.linkTv'),
  };
  if (!isSignedIn) {
    return (
      <Section>
        <Row {...head} disabled sub={t('settings.linkTvGuest')} />
      </Section>
    );
  }
  // `turn` serves the row and the cancel link alike. The cursor goes into the field only while
  // there is no code yet: one already filled in just needs sending.
  return (
    <Section note={isDone ? t('settings.linkTvDone') : null}>
      <Row {...head} leadsOn={!isOpen} sub={t('settings.linkTvSub')} onPress={turn} />
      {isOpen && (
        <Block>
          <Field
            autoFocus={!code}
            label={t('settings.linkTvCode')}
            placeholder="ABC123"
            autoCapitalize="characters"
            autoComplete="off"
            value={code}
            onChangeText={type}
            onSubmitEditing={send}
          />
          <FormError messageKey={errorKey} />
          <Button busy={isBusy} label={t('settings.linkTvSubmit')} onPress={send} />
          <Button kind="link" label={t('common.cancel')} onPress={turn} />
        </Block>
      )}
    </Section>
  );
}
