import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Text } from 'react-native';
import { fetchUpdateManifest, isNewer, type UpdateManifest } from '@/app/updates/updateManifest';
import { useSelfUpdate } from '@/app/updates/useSelfUpdate';
import { useAttempt } from '@/app/useAttempt';
import { usePublicUrl } from '@/data/publicUrl';
import { TvButton } from '@/tv/ui/TvButton';
import { PaneSection, paneStyles } from './Pane';

/** Looks for a newer build when asked, and installs it. */
export function UpdateSection() {
  const { t } = useTranslation();
  const { full } = usePublicUrl();
  const [found, setFound] = useState<{ manifest: UpdateManifest | null } | null>(null);
  const { isBusy, errorKey, attempt } = useAttempt();
  const { isDownloading, percent, failed, install } = useSelfUpdate();
  const newer = found?.manifest && isNewer(found.manifest) ? found.manifest : null;
  const version = newer?.versionName;
  const label = isBusy
    ? t('settings.updateChecking')
    : isDownloading
      ? t('settings.updateDownloading', { pct: percent ?? 0 })
      : newer
        ? t('settings.updateInstall', { version })
        : t('settings.updateCheck');
  const problemKey = failed ? 'settings.updateFailed' : errorKey;
  const look = () =>
    attempt(async () => {
      setFound(null);
      setFound({ manifest: await fetchUpdateManifest(full) });
    });
  const act = () => {
    if (!isBusy && !isDownloading) void (newer ? install(newer) : look());
  };
  return (
    <PaneSection title={t('settings.updateTitle')}>
      <TvButton kind={newer ? 'solid' : 'ghost'} label={label} onSelect={act} />
      {problemKey ? (
        <Text style={paneStyles.error}>{t(problemKey)}</Text>
      ) : (
        <Text style={paneStyles.info}>
          {newer
            ? t('settings.updateAvailable', { version })
            : t(found ? 'settings.updateUpToDate' : 'settings.updateHint')}
        </Text>
      )}
    </PaneSection>
  );
}
