/*
 * Connects a subtitles account and shows its state. The hook knows whether there is a connection
 * and carries out the login and the disconnection; the section adds a notice when one of them
 * succeeds. A connection is shown first, then the form if the service is available, and otherwise
 * a line that tells loading from unavailable.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Text } from 'react-native';
import { useOpenSubtitlesConnection } from '@/data/links/useOpenSubtitlesConnection';
import { Button } from '@/phone/ui/Button';
import { Field } from '@/phone/ui/Field';
import { Section } from '@/phone/ui/Section';
import { text, theme } from '@/phone/ui/theme';

type Connection = ReturnType<typeof useOpenSubtitlesConnection>;

/** Links the user's own subtitles account, which then serves all their devices. */
export function OpenSubtitlesSection() {
  const { t } = useTranslation();
  const link = useOpenSubtitlesConnection();
  const { loading, available, connected, errorKey } = link;
  // Success only. Errors come from the hook and have a line of their own.
  const [noticeKey, setNoticeKey] = useState<string | null>(null);
  // The action is already running when it gets here, as a promise is handed over. The old notice
  // goes at once, and a new one comes only if the promise yields true.
  const act = async (action: Promise<boolean>, successKey: string) => {
    setNoticeKey(null);
    if (await action) setNoticeKey(successKey);
  };
  return (
    <Section title={t('settings.onlineSubtitles')} footer={t('settings.openSubCredentialSecurity')}>
      <Text style={text.small}>{t('settings.openSubIntro')}</Text>
      {errorKey && <Text style={text.error}>{t(errorKey)}</Text>}
      {noticeKey && <Text style={[text.small, { color: theme.colors.accent }]}>{t(noticeKey)}</Text>}
      {connected ? (
        <>
          <Text style={text.body}>{summaryOf(link.status, t)}</Text>
          <Button
            kind="danger"
            busy={link.busy === 'disconnect'}
            label={t('settings.openSubDisconnect')}
            onPress={() => act(link.disconnect(), 'settings.openSubDisconnectedOk')}
          />
        </>
      ) : available ? (
        <SignIn
          isBusy={link.busy === 'login'}
          onSignIn={(username, password) =>
            act(link.login({ username, password }), 'settings.openSubConnectedOk')
          }
        />
      ) : (
        <Text style={text.body}>{t(loading ? 'common.loading' : 'settings.integrationUnavailable')}</Text>
      )}
    </Section>
  );
}

/**
 * The account's name, followed by the downloads left if both numbers are known.
 */
function summaryOf(status: Connection['status'], t: ReturnType<typeof useTranslation>['t']): string {
  // The empty object lets a missing status fall through to the plain line.
  const { username, remainingDownloads: remaining, allowedDownloads: total } = status ?? {};
  const account = t('settings.openSubConnectedAs', { username: username || 'OpenSubtitles' });
  // Compared with null and not by truth, because 0 left is worth showing: 0 of 20 still gives the
  // quota.
  if (remaining == null || total == null) return account;
  return `${account} · ${t('settings.openSubQuotaShort', { remaining, total })}`;
}

type SignInProps = { isBusy: boolean; onSignIn: (username: string, password: string) => void };

/**
 * Keeps what is typed to itself until it is sent. Once connected it is unmounted, and the password
 * goes with it.
 */
function SignIn({ isBusy, onSignIn }: SignInProps) {
  const { t } = useTranslation();
  const [username, setUsername] = useState('');
  const [password, setPassword] = useState('');
  // Does nothing while either is missing; a name of mere spaces counts as missing. The name is
  // trimmed, the password isn't, since spaces may belong to it.
  const submit = () => {
    if (username.trim() && password) onSignIn(username.trim(), password);
  };
  return (
    <>
      <Field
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
      <Button busy={isBusy} label={t('settings.connect')} onPress={submit} />
    </>
  );
}
