/*
 * Puts together the app's name and versions, its update, a mail to support, sharing, the legal
 * texts and a reset of preferences. The hooks supply the state and actions, and the rows show
 * them. Only two things are kept here: whether a link was copied, and whether the reset is being
 * confirmed.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { useIsSignedIn } from '@/app/session';
import { brandInfo } from '@/brand';
import { usePublicUrl } from '@/data/publicUrl';
import { type LegalKind, SUPPORT_ADDRESS, useLegalText, useServerVersion } from '@/data/settings/about';
import { useAppUpdate } from '@/data/settings/appUpdate';
import { usePreferencesReset } from '@/data/settings/preferencesReset';
import { BrandWordmark } from '@/drawings/BrandWordmark';
import { APP_VERSION_CODE, APP_VERSION_NAME } from '@/native/appVersion';
import { openUrl, writeMail } from '@/native/openUrl';
import { share } from '@/native/share';
import { ConfirmDialog } from '@/phone/ui/ConfirmDialog';
import { Row } from '@/phone/ui/Row';
import { Section } from '@/phone/ui/Section';
import { colors, space, text } from '@/phone/ui/theme';

/** What this is, whom to ask, and the way back to how it came. */
export function AboutSection() {
  const { t } = useTranslation();
  const { full } = usePublicUrl();
  const isSignedIn = useIsSignedIn();
  const version = useServerVersion();
  const update = useAppUpdate();
  const [isCopied, setCopied] = useState(false);
  // What share resolves to picks the line under the row: true shows that the link was copied. It
  // stays so until another share resolves otherwise or the section goes away, as no timer takes it
  // back.
  const shareApp = async () => setCopied(await share(`${brandInfo.displayName} — ${full}`, full));
  // While the server's version isn't known its entry is falsy and filtered out before joining, so
  // no blank line is left under the app's version.
  const facts = [
    t('settings.appVersion', { name: APP_VERSION_NAME, code: APP_VERSION_CODE }),
    version && t('settings.serverVersion', { version }),
  ];
  // A problem with the update is a key and still has to be translated; the note is shown as it
  // comes, and only without a problem.
  return (
    <Section title={t('settings.about')} note={t('settings.madeFor')}>
      <View aria-label={brandInfo.displayName} style={styles.brand}>
        <BrandWordmark height={20} color={colors.textPrimary} />
        <Text style={styles.version}>{facts.filter(Boolean).join('\n')}</Text>
      </View>
      <Row
        title={update.label}
        sub={update.problemKey ? t(update.problemKey) : update.note}
        isBusy={update.isBusy}
        onPress={update.act}
      />
      <Row
        title={t('settings.contactTitle')}
        sub={SUPPORT_ADDRESS}
        onPress={() => writeMail(SUPPORT_ADDRESS)}
      />
      <Row
        title={t('settings.shareTitle')}
        sub={t(isCopied ? 'settings.linkCopied' : 'settings.shareSub')}
        onPress={shareApp}
      />
      <LegalRow kind="terms" />
      <LegalRow kind="privacy" />
      {isSignedIn && <ResetRow />}
    </Section>
  );
}

/**
 * The kind picks title and address together, so a row can't open the text of the other.
 */
function LegalRow({ kind }: { kind: LegalKind }) {
  const { t } = useTranslation();
  const { titleKey, url } = useLegalText(kind);
  return <Row role="link" title={t(titleKey)} sub={t('settings.legalOpen')} onPress={() => openUrl(url)} />;
}

/**
 * A component of its own, so its hook runs only for who is signed in, and an open question is
 * forgotten on signing out.
 */
function ResetRow() {
  const { t } = useTranslation();
  const { feedbackKey, reset } = usePreferencesReset();
  // Pressing the row only asks; reset is called from the dialog's confirmation. Its feedback then
  // takes the place of the usual line under the title.
  const [isAsking, setAsking] = useState(false);
  return (
    <>
      <Row
        isDanger
        title={t('settings.resetTitle')}
        sub={t(feedbackKey ?? 'settings.resetSub')}
        onPress={() => setAsking(true)}
      />
      <ConfirmDialog
        isOpen={isAsking}
        onClose={() => setAsking(false)}
        title={t('settings.resetTitle')}
        body={t('settings.resetConfirmBody')}
        confirmLabel={t('settings.resetTitle')}
        onConfirm={reset}
      />
    </>
  );
}

const styles = StyleSheet.create({
  brand: { gap: 10, padding: space.md },
  version: { ...text.figures, color: colors.textSecondary, fontWeight: '500', lineHeight: 16 },
});
