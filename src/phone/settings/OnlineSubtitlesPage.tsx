/*
 * Connects the user's OpenSubtitles account and manages it once connected. One
 * useOpenSubtitlesConnection result is shared by the whole page: it decides which section shows
 * and is handed to Linked and SignIn, which start its actions. They pass the running action to
 * act, which belongs to the page, so a success text outlives the section that caused it. Failures
 * show through the link's own errorKey in the same spot.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { MAX_OPEN_SUBTITLE_LANGUAGES } from '@/api/contracts/integrations';
import { tvLink } from '@/data/account/tvLink';
import { useOpenSubtitlesConnection } from '@/data/links/useOpenSubtitlesConnection';
import { languageNames } from '@/data/settings/subtitleLanguages';
import { SignInRow } from '@/phone/account/SignInRow';
import { useRootNav } from '@/phone/shell/routes';
import { Button } from '@/phone/ui/Button';
import { Loading } from '@/phone/ui/CardStates';
import { ErrorText } from '@/phone/ui/ErrorText';
import { Field } from '@/phone/ui/Field';
import { CheckIcon } from '@/phone/ui/icons';
import { Row } from '@/phone/ui/Row';
import { Block, Section } from '@/phone/ui/Section';
import { colors, space, text } from '@/phone/ui/theme';
import { SettingsFrame } from './SettingsFrame';

type Link = ReturnType<typeof useOpenSubtitlesConnection>;

/** Does something with the link, and tells with which text once it is done. */
type Act = (action: Promise<boolean>, doneKey: string) => Promise<void>;

/** Where subtitles come from that a film doesn't bring: the user's own account there, for all their devices. */
export function OnlineSubtitlesPage() {
  const { t } = useTranslation();
  const link = useOpenSubtitlesConnection();
  const [noticeKey, setNoticeKey] = useState<string | null>(null);
  // Takes a promise that is already running, clears the last notice and sets the new one if the
  // promise resolves to true. On false the notice stays empty, which leaves the message area to
  // link.errorKey. The state has to live here: a login replaces SignIn with Linked and a
  // disconnect does the reverse, so a notice kept in either would vanish with it.
  const act: Act = async (action, doneKey) => {
    setNoticeKey(null);
    if (await action) setNoticeKey(doneKey);
  };
  // The order of the checks matters. Being signed in to the app comes first, then an existing
  // connection, which shows even if available is false. Without either connection or availability,
  // loading decides between waiting and the text that the integration is unavailable, so that text
  // doesn't flash up during the first load.
  return (
    <SettingsFrame title={t('settings.onlineSubtitles')}>
      <View style={styles.intro}>
        <Text style={styles.introText}>{t('settings.openSubIntro')}</Text>
        <View style={styles.message}>
          <ErrorText messageKey={link.errorKey} />
          {noticeKey && (
            <Text role="status" style={styles.notice}>
              {t(noticeKey)}
            </Text>
          )}
        </View>
      </View>
      {!link.signedIn ? (
        <Section note={t('settings.openSubAppAccountHint')}>
          <SignInRow title={t('settings.preferencesGuest')} startsOpen={tvLink !== null} />
        </Section>
      ) : link.connected ? (
        <Linked link={link} act={act} />
      ) : link.available ? (
        <SignIn link={link} act={act} />
      ) : (
        <Section>{link.loading ? <Loading /> : <Row title={t('settings.integrationUnavailable')} />}</Section>
      )}
    </SettingsFrame>
  );
}

function Linked({ link, act }: { link: Link; act: Act }) {
  const { t } = useTranslation();
  const { navigate } = useRootNav();
  const { status, languages, busy } = link;
  // The assertion relies on the page, which renders Linked only while link.connected is true;
  // status has to be set by then.
  const {
    username,
    remainingDownloads: remaining,
    allowedDownloads: total,
    preferredLanguages = [],
  } = status!;
  // An empty username falls back to the service's name. The quota is compared with null, not
  // tested for truth, so 0 remaining of 20 still shows; if either number is missing, the entry is
  // false and gets filtered out before the join, leaving no stray separator.
  const summary = [
    t('settings.openSubConnectedAs', { username: username || 'OpenSubtitles' }),
    remaining != null && total != null && t('settings.openSubQuotaShort', { remaining, total }),
  ];
  // busy names the one action under way. With 'cache', both the cache and the disconnect row are
  // disabled, but just the cache row shows as busy. When languageNames gives null or undefined,
  // the row shows the automatic setting instead.
  return (
    <>
      <Section title={t('settings.openSubAccount')} note={t('settings.openSubAccountHint')}>
        <Row
          title={t('settings.openSubStatus')}
          sub={summary.filter(Boolean).join(' · ')}
          right={<CheckIcon size={20} color={colors.accent} />}
        />
      </Section>
      <Section
        title={t('settings.openSubPreferences')}
        note={t('settings.openSubLanguagesHint', { max: MAX_OPEN_SUBTITLE_LANGUAGES })}
      >
        <Row
          leadsOn
          title={t('settings.openSubLanguages')}
          value={languageNames(preferredLanguages, languages) ?? t('settings.langAuto')}
          onPress={() => navigate('SettingsSubtitleLanguages')}
        />
        <Row
          title={t('settings.openSubClearCache')}
          sub={t('settings.openSubClearCacheHint')}
          isBusy={busy === 'cache'}
          disabled={busy !== null}
          onPress={() => act(link.clearCache(), 'settings.openSubCacheCleared')}
        />
      </Section>
      <Section>
        <Row
          isDanger
          title={t('settings.openSubDisconnect')}
          isBusy={busy === 'disconnect'}
          disabled={busy !== null}
          onPress={() => act(link.disconnect(), 'settings.openSubDisconnectedOk')}
        />
      </Section>
    </>
  );
}

function SignIn({ link, act }: { link: Link; act: Act }) {
  const { t } = useTranslation();
  const [username, setUsername] = useState('');
  const [password, setPassword] = useState('');
  // Both the button and the keyboard's submit key on the password field end here.
  const submit = () => {
    // The username is trimmed, but the password goes as typed, since spaces may be part of it. A
    // username of three spaces becomes empty, and the check below then sends nothing.
    const account = { username: username.trim(), password };
    if (account.username && password) void act(link.login(account), 'settings.openSubConnectedOk');
  };
  return (
    <Section title={t('settings.openSubSignIn')} note={t('settings.openSubCredentialSecurity')}>
      <Block>
        <Field
          autoComplete="off"
          maxLength={128}
          label={t('settings.openSubUsername')}
          value={username}
          onChangeText={setUsername}
        />
        <Field
          secureTextEntry
          autoComplete="off"
          maxLength={512}
          label={t('settings.openSubPassword')}
          value={password}
          onChangeText={setPassword}
          onSubmitEditing={submit}
        />
        <Button busy={link.busy === 'login'} label={t('settings.connect')} onPress={submit} />
      </Block>
    </Section>
  );
}

/**
 * The reserved line height keeps room for one line of error or notice; a longer text still grows
 * the area.
 */
const styles = StyleSheet.create({
  intro: { gap: space.sm, marginBottom: space.sm, paddingHorizontal: space.md },
  introText: { ...text.body, color: colors.textSecondary },
  /** Nothing below moves for it. */
  message: { minHeight: text.small.lineHeight },
  notice: { ...text.small, color: colors.accent },
});
