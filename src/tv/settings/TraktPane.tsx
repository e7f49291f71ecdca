/*
 * Shows where the link to Trakt stands and offers the step that fits: connect, enter a code, or
 * sync and disconnect. One hook holds all the state and actions, and the pane passes its result to
 * the part it draws. Starting a connection brings up a `flow`, which shows the code until it is
 * gone; what follows then depends on `connected`.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { traktPrefilledVerificationUrl } from '@/data/links/trakt';
import { useTraktSettings } from '@/data/settings/traktSettings';
import { TraktLogo } from '@/drawings/traktMarks';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import { QrCard } from '@/tv/ui/QrCard';
import { TvButton } from '@/tv/ui/TvButton';
import { text, theme } from '@/tv/ui/theme';
import { PaneSection, paneStyles } from './Pane';

/**
 * Derived from the hook, so the parts below follow its shape without a second declaration.
 */
type Trakt = ReturnType<typeof useTraktSettings>;

/** Links the account to Trakt with a code, and keeps both in step. */
export function TraktPane() {
  const { t } = useTranslation();
  // Called once, here. The parts get the result as a prop, so the status line and the buttons
  // speak of the same state.
  const trakt = useTraktSettings();
  // `flow` is tested before `connected`, so a running flow is shown in either case. An error
  // stands below whichever part is drawn.
  const { flow, connected, errorKey } = trakt;
  return (
    <PaneSection title={t('settings.traktTitle')} footer={t('settings.traktPrivacy')}>
      <View style={styles.brand}>
        <TraktLogo size={24} />
        <Text style={text.strong}>{trakt.statusText}</Text>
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

function Link({ flow, trakt }: { flow: NonNullable<Trakt['flow']>; trakt: Trakt }) {
  const { t } = useTranslation();
  // Any state but 'waiting' counts as a flow that has stopped: its text turns to the error style
  // and a retry button appears, which starts over with `connect`.
  const { userCode, verificationUrl, state } = flow;
  // The QR code carries the user code in its link, while the printed address doesn't, which is why
  // the code stands beside it for typing. One button claims the focus at a time: cancel while
  // waiting, retry afterwards.
  return (
    <View style={paneStyles.beside}>
      <QrCard url={traktPrefilledVerificationUrl(verificationUrl, userCode)} size={122} />
      <View style={paneStyles.grows}>
        <Text style={text.strong}>{t('settings.traktQrHint')}</Text>
        <Text style={text.small}>{t('settings.traktCodeHint')}</Text>
        <Text style={styles.code}>{userCode}</Text>
        <Text style={text.small}>{verificationUrl}</Text>
        <Text style={state === 'waiting' ? text.small : paneStyles.error}>{trakt.flowText}</Text>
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

/**
 * The included lines are their own React keys, so no two of them may be the same.
 */
function Linked({ trakt }: { trakt: Trakt }) {
  const { t } = useTranslation();
  // The two buttons have separate busy flags: a running sync marks just the sync button, while
  // `busy` or `loading` marks the one for disconnecting.
  return (
    <>
      <Text style={text.strong}>{t('settings.traktSyncIncludesTitle')}</Text>
      <View>
        {trakt.includedTexts.map((line) => (
          <Text key={line} style={paneStyles.info}>
            {line}
          </Text>
        ))}
      </View>
      <Text style={text.caption}>{trakt.activityText}</Text>
      {trakt.resultText && <Text style={text.caption}>{trakt.resultText}</Text>}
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

function Offer({ trakt }: { trakt: Trakt }) {
  const { t } = useTranslation();
  // Without `canConnect` just the hint remains. `loading` also makes the button busy, so it
  // doesn't look ready while the state is still being fetched.
  const { canConnect, busy, loading, connect } = trakt;
  return (
    <>
      <Text style={paneStyles.info}>{t('settings.traktConnectHint')}</Text>
      {canConnect && <TvButton busy={busy || loading} label={t('settings.connect')} onSelect={connect} />}
    </>
  );
}

/**
 * The code is set large and with wide spacing, so its characters are easy to tell apart when
 * copied by hand.
 */
const styles = StyleSheet.create({
  brand: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  code: { ...text.figures, color: theme.colors.accent, fontSize: 28, letterSpacing: 4 },
});
