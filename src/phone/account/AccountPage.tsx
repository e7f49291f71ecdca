import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, Text } from 'react-native';
import { signOut, useAuthStore } from '@/app/session';
import { useAttempt } from '@/app/useAttempt';
import { brandInfo } from '@/brand';
import { Button } from '@/phone/ui/Button';
import { Section } from '@/phone/ui/Section';
import { text, theme } from '@/phone/ui/theme';
import { AuthPanel } from './AuthPanel';
import { LinkTvSection } from './LinkTvSection';
import { OpenSubtitlesSection } from './OpenSubtitlesSection';
import { PlaylistsSection } from './PlaylistsSection';

/** What a television's codes lead to: all that is easier with a keyboard. `link` is what came with the address. */
export function AccountPage({ link }: { link: URLSearchParams }) {
  const { t } = useTranslation();
  const isSignedIn = useAuthStore(({ session }) => !!session?.userId);
  const wantsSubtitles = link.get('integration') === 'opensubtitles';
  return (
    <ScrollView style={styles.page} contentContainerStyle={styles.column}>
      <Text role="heading" style={styles.title}>
        {brandInfo.displayName}
      </Text>
      {isSignedIn ? (
        <>
          {wantsSubtitles && <OpenSubtitlesSection />}
          <LinkTvSection codeOfLink={link.get('code') ?? ''} />
          <PlaylistsSection />
          {!wantsSubtitles && <OpenSubtitlesSection />}
          <AccountSection />
        </>
      ) : (
        <Section title={t('settings.account')} footer={t('settings.linkTvGuest')}>
          <AuthPanel />
        </Section>
      )}
    </ScrollView>
  );
}

function AccountSection() {
  const { t } = useTranslation();
  const email = useAuthStore(({ session }) => session?.email);
  const { isBusy, errorKey, attempt } = useAttempt();
  return (
    <Section title={t('settings.account')}>
      <Text style={text.strong}>{email}</Text>
      {errorKey && <Text style={text.error}>{t(errorKey)}</Text>}
      <Button kind="danger" busy={isBusy} label={t('settings.signOut')} onPress={() => attempt(signOut)} />
    </Section>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: theme.colors.bg },
  column: { width: '100%', maxWidth: 560, alignSelf: 'center', padding: theme.spacing.md },
  title: { ...text.page, marginVertical: theme.spacing.lg },
});
