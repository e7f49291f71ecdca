/*
 * Drives one button through looking for a newer build and installing it. `act` looks as long as no
 * newer build is known and installs once one is; presses in between are ignored while either runs.
 * What the last look found decides the label, the note and the next press.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { fetchUpdateManifest, isNewer, type UpdateManifest } from '@/app/updates/updateManifest';
import { useSelfUpdate } from '@/app/updates/useSelfUpdate';
import { useAttempt } from '@/app/useAttempt';
import { usePublicUrl } from '@/data/publicUrl';

/** Looks for a newer build when asked, and installs it when asked again. */
export function useAppUpdate() {
  const { t } = useTranslation();
  const { full } = usePublicUrl();
  // The manifest is wrapped so that null means nobody has looked yet, while an object means a look
  // has ended, even one without a manifest. `note` tells the two apart.
  const [found, setFound] = useState<{ manifest: UpdateManifest | null } | null>(null);
  const { isBusy: isLooking, errorKey, attempt } = useAttempt();
  const { isDownloading, percent, failed, install } = useSelfUpdate();
  const newer = found?.manifest && isNewer(found.manifest) ? found.manifest : null;
  const version = newer?.versionName;
  const look = () =>
    attempt(async () => {
      // Cleared first, so a look that fails falls back to the hint instead of keeping the former
      // answer.
      setFound(null);
      setFound({ manifest: await fetchUpdateManifest(full) });
    });

  const label = () => {
    if (isLooking) return t('settings.updateChecking');
    if (isDownloading) return t('settings.updateDownloading', { pct: percent ?? 0 });
    return newer ? t('settings.updateInstall', { version }) : t('settings.updateCheck');
  };
  const note = () => {
    if (newer) return t('settings.updateAvailable', { version });
    return t(found ? 'settings.updateUpToDate' : 'settings.updateHint');
  };
  return {
    hasNewer: newer !== null,
    label: label(),
    note: note(),
    problemKey: failed ? 'settings.updateFailed' : errorKey,
    isBusy: isLooking || isDownloading,
    act: () => {
      if (!isLooking && !isDownloading) void (newer ? install(newer) : look());
    },
  };
}
