/*
 * Draws one of three states of the subtitle connection: linked, on offer, or a line saying that it
 * is loading or unavailable. `OpenSubtitlesSection` calls the connection hook once and passes its
 * result down, so all parts work on the same status. The offer is just a QR code and an address,
 * while the linked state has rows for the account, the languages, the cache and disconnecting.
 * Choosing languages opens a panel that saves through the same connection.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Text, View } from 'react-native';
import { MAX_OPEN_SUBTITLE_LANGUAGES } from '@/api/contracts/integrations';
import { useOpenSubtitlesConnection } from '@/data/links/useOpenSubtitlesConnection';
import { usePublicUrl } from '@/data/publicUrl';
import { languageNames } from '@/data/settings/subtitleLanguages';
import { CheckIcon } from '@/tv/ui/icons';
import { QrCard } from '@/tv/ui/QrCard';
import { TvButton } from '@/tv/ui/TvButton';
import { text, theme } from '@/tv/ui/theme';
import { PaneRow, PaneSection, paneStyles } from './Pane';
import { SubtitleLanguagesPanel } from './SubtitleLanguagesPanel';

/**
 * Follows the hook's result, so the props of `Offer` and `Linked` can't drift from it.
 */
type Connection = ReturnType<typeof useOpenSubtitlesConnection>;

/** Where subtitles come from that a film doesn't bring. The account is entered on a phone, never here. */
export function OpenSubtitlesSection() {
  const { t } = useTranslation();
  // The link is made on another device, so this screen asks again while disconnected; otherwise
  // the offer would stay up after the phone is done.
  const link = useOpenSubtitlesConnection({ pollWhileDisconnected: true });
  // The order matters: a connection is shown even if `available` is false, and the loading text
  // appears only when neither is true.
  if (link.connected) return <Linked link={link} />;
  if (link.available) return <Offer errorKey={link.errorKey} />;
  return (
    <PaneSection title={t('settings.onlineSubtitles')}>
      <Text style={paneStyles.info}>
        {t(link.loading ? 'common.loading' : 'settings.integrationUnavailable')}
      </Text>
    </PaneSection>
  );
}

function Offer({ errorKey }: Pick<Connection, 'errorKey'>) {
  const { t } = useTranslation();
  const { full, display } = usePublicUrl();
  // Begins with a slash and is appended to both forms of the address, so the code and the written
  // text lead to the same place.
  const page = '/account?integration=opensubtitles';
  return (
    <PaneSection title={t('settings.onlineSubtitles')} footer={t('settings.openSubQrSecurity')}>
      <View style={paneStyles.beside}>
        <QrCard url={full + page} size={126} />
        <View style={paneStyles.grows}>
          <Text style={text.strong}>{t('settings.openSubQrTitle')}</Text>
          <Text style={paneStyles.info}>{t('settings.openSubQrHint', { url: display + page })}</Text>
          <Text style={[text.small, { color: theme.colors.accent }]}>{t('settings.openSubQrWaiting')}</Text>
        </View>
      </View>
      {errorKey && <Text style={paneStyles.error}>{t(errorKey)}</Text>}
    </PaneSection>
  );
}

function Linked({ link }: { link: Connection }) {
  const { t } = useTranslation();
  // `busy` names the one action under way, and each button compares it with its own, so only that
  // button looks busy.
  const { status, languages, busy, errorKey } = link;
  // Remembers that the cache was cleared, for the message in the footer.
  const [isCleared, setCleared] = useState(false);
  const [isChoosing, setChoosing] = useState(false);
  // Without a status all three are missing, and the languages become an empty list. The quota is
  // tested against null and not for truth, so 0 remaining of 20 is still shown.
  const { remainingDownloads: remaining, allowedDownloads: total, preferredLanguages = [] } = status ?? {};
  // An error takes the footer before the message about the cache; with neither, the footer gets
  // null.
  const footerKey = errorKey ?? (isCleared ? 'settings.openSubCacheCleared' : null);
  return (
    <>
      <PaneSection hasRows title={t('settings.onlineSubtitles')} footer={footerKey && t(footerKey)}>
        <PaneRow
          label={t('settings.openSubConnectedAs', { username: status?.username || 'OpenSubtitles' })}
          hint={remaining != null && total != null ? t('settings.openSubQuota', { remaining, total }) : null}
        >
          <CheckIcon size={16} color={theme.colors.accent} />
        </PaneRow>
        <PaneRow
          label={t('settings.openSubLanguages')}
          hint={t('settings.openSubLanguagesHint', { max: MAX_OPEN_SUBTITLE_LANGUAGES })}
        >
          <TvButton
            kind="ghost"
            size="compact"
            label={languageNames(preferredLanguages, languages) ?? t('settings.langAuto')}
            onSelect={() => setChoosing(true)}
          />
        </PaneRow>
        <PaneRow label={t('settings.openSubClearCache')} hint={t('settings.openSubClearCacheHint')}>
          <TvButton
            kind="ghost"
            size="compact"
            busy={busy === 'cache'}
            label={t('settings.clear')}
            onSelect={async () => {
              // Takes away the message of an earlier clearing first, so that it doesn't stand
              // there while the new one runs.
              setCleared(false);
              // The result of `clearCache` decides whether the message returns, so it appears only
              // after a clearing that reports success.
              setCleared(await link.clearCache());
            }}
          />
        </PaneRow>
        <PaneRow label={t('settings.openSubDisconnect')}>
          <TvButton
            kind="danger"
            size="compact"
            busy={busy === 'disconnect'}
            label={t('settings.disconnect')}
            onSelect={link.disconnect}
          />
        </PaneRow>
      </PaneSection>
      {isChoosing && (
        <SubtitleLanguagesPanel
          options={languages}
          chosen={preferredLanguages}
          isBusy={busy === 'preferences'}
          errorKey={errorKey}
          onSave={link.saveLanguages}
          onClose={() => setChoosing(false)}
        />
      )}
    </>
  );
}
