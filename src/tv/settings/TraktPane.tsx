import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { traktPrefilledVerificationUrl } from '@/data/links/trakt';
import { type TraktLinkFlow, useTraktConnection } from '@/data/links/useTraktConnection';
import { TraktLogo } from '@/drawings/traktMarks';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import { QrCard } from '@/tv/ui/QrCard';
import { TvButton } from '@/tv/ui/TvButton';
import { text, theme } from '@/tv/ui/theme';
import { PaneSection, paneStyles } from './Pane';

type Connection = ReturnType<typeof useTraktConnection>;

/** Links the account to Trakt with a code, and keeps both in step. */
export function TraktPane() {
  const { t } = useTranslation();
  const trakt = useTraktConnection();
  const { flow, connected, errorKey } = trakt;
  return (
    <PaneSection title={t('settings.traktTitle')} footer={t('settings.traktPrivacy')}>
      <View style={styles.brand}>
        <TraktLogo size={24} />
        <Text style={text.strong}>{statusOf(trakt, t)}</Text>
      </View>
      {flow ? (
        <Link flow={flow} trakt={trakt} />
      ) : connected ? (
        <Linked trakt={trakt} />
      ) : (
        <Offer trakt={trakt} />
      )}
      {errorKey && <Text style={paneStyles.error}>{t(errorKey)}</Text>}
    </PaneSection>
  );
}

function statusOf({ available, signedIn, connected, username }: Connection, t: Translate): string {
  if (!available) return t('settings.integrationUnavailable');
  if (!signedIn) return t('settings.traktSignIn');
  return connected
    ? t('settings.traktConnectedAs', { username: username ?? 'Trakt' })
    : t('settings.traktDisconnected');
}

type Translate = ReturnType<typeof useTranslation>['t'];

const FLOW_TEXTS: Record<TraktLinkFlow['state'], string> = {
  waiting: 'settings.traktWaiting',
  denied: 'settings.traktDenied',
  expired: 'settings.traktExpired',
};

function Link({ flow, trakt }: { flow: TraktLinkFlow; trakt: Connection }) {
  const { t } = useTranslation();
  const { userCode, verificationUrl, state } = flow;
  return (
    <View style={paneStyles.beside}>
      <QrCard url={traktPrefilledVerificationUrl(verificationUrl, userCode)} size={122} />
      <View style={paneStyles.grows}>
        <Text style={text.strong}>{t('settings.traktQrHint')}</Text>
        <Text style={text.small}>{t('settings.traktCodeHint')}</Text>
        <Text style={styles.code}>{userCode}</Text>
        <Text style={text.small}>{verificationUrl}</Text>
        <Text style={state === 'waiting' ? text.small : paneStyles.error}>{t(FLOW_TEXTS[state])}</Text>
        <TVFocusGuideView autoFocus style={paneStyles.buttons}>
          {state !== 'waiting' && (
            <TvButton
              autoFocus
              size="compact"
              busy={trakt.busy}
              label={t('common.retry')}
              onSelect={trakt.connect}
            />
          )}
          <TvButton
            autoFocus={state === 'waiting'}
            kind="ghost"
            size="compact"
            label={t('common.cancel')}
            onSelect={trakt.cancel}
          />
        </TVFocusGuideView>
      </View>
    </View>
  );
}

function Linked({ trakt }: { trakt: Connection }) {
  const { t } = useTranslation();
  const { watchedImported, progressImported } = trakt;
  return (
    <>
      <Text style={text.strong}>{t('settings.traktSyncIncludesTitle')}</Text>
      <View>
        <Text style={paneStyles.info}>{`✓ ${t('settings.traktSyncIncludes')}`}</Text>
        <Text style={paneStyles.info}>{`✓ ${t('settings.traktAutoSync')}`}</Text>
        <Text style={paneStyles.info}>{`• ${t('settings.traktFavoritesSeparate')}`}</Text>
      </View>
      <Text style={text.caption}>
        <Activity trakt={trakt} />
      </Text>
      {watchedImported !== null && progressImported !== null && (
        <Text style={text.caption}>
          {t('settings.traktSyncResult', { watched: watchedImported, progress: progressImported })}
        </Text>
      )}
      <TVFocusGuideView autoFocus style={paneStyles.buttons}>
        <TvButton busy={trakt.syncing} label={t('settings.syncNow')} onSelect={trakt.sync} />
        <TvButton
          kind="danger"
          busy={trakt.busy || trakt.loading}
          label={t('settings.disconnect')}
          onSelect={trakt.disconnect}
        />
      </TVFocusGuideView>
    </>
  );
}

function Activity({ trakt: { lastSyncedAt, lastCheckedAt } }: { trakt: Connection }) {
  const { t, i18n } = useTranslation();
  const dateOf = (at: string) => new Date(at).toLocaleString(i18n.language);
  if (lastSyncedAt) return t('settings.traktLastSync', { date: dateOf(lastSyncedAt) });
  if (lastCheckedAt) return t('settings.traktLastCheck', { date: dateOf(lastCheckedAt) });
  return t('settings.traktNotSyncedYet');
}

function Offer({ trakt }: { trakt: Connection }) {
  const { t } = useTranslation();
  const { signedIn, available, busy, loading, connect } = trakt;
  return (
    <>
      <Text style={paneStyles.info}>{t('settings.traktConnectHint')}</Text>
      {signedIn && available && (
        <TvButton busy={busy || loading} label={t('settings.connect')} onSelect={connect} />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  brand: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  code: { ...text.figures, color: theme.colors.accent, fontSize: 28, letterSpacing: 4 },
});
