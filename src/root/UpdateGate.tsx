/*
 * Looks for an update once per mount and shows a message if there is one to offer. `findOffer`
 * decides whether anything is shown; from the same manifest the component then tells whether the
 * update is required, which sets the wording and whether it can be put off. Installing and its
 * progress come from `useSelfUpdate`.
 */
import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text } from 'react-native';
import { recordAction } from '@/app/diagnostics';
import {
  fetchUpdateManifest,
  isBelowMinimum,
  isNewer,
  type UpdateManifest,
} from '@/app/updates/updateManifest';
import { useSelfUpdate } from '@/app/updates/useSelfUpdate';
import { fetchPublicUrl } from '@/data/publicUrl';
import { keyValueStore } from '@/native/keyValueStore';
import { theme, tvType } from '@/tv/ui/theme';
import { RootModal, RootModalButton } from './RootModal';

/** After the start, offers a newer build once; a build that is no longer supported gets no further. */
export function UpdateGate() {
  const { t } = useTranslation();
  const [offer, setOffer] = useState<UpdateManifest | null>(null);
  const update = useSelfUpdate();

  useEffect(() => {
    let isGone = false;
    findOffer().then(
      (found) => {
        // The answer may arrive after unmounting and is then dropped.
        if (!isGone) setOffer(found);
      },
      () => {}, // the next start asks again
    );
    return () => {
      isGone = true;
    };
  }, []);

  if (!offer) return null;
  const required = isBelowMinimum(offer);
  const putOff = () => {
    // A required update ignores Back and has no Later button either, so the message stays.
    if (required) return;
    // The version code is stored, not a mere flag: putting off 41 silences 41, while 42 is offered
    // again. The message closes without waiting for the write.
    keyValueStore.set(PUT_OFF_KEY, `${offer.versionCode}`).catch(() => {}); // then it is offered again
    setOffer(null);
  };
  const { isDownloading, percent, failed } = update;
  const progress = percent === null ? t('update.downloading') : t('update.downloadingPct', { pct: percent });
  return (
    <RootModal
      title={t(required ? 'update.requiredTitle' : 'update.availableTitle')}
      body={t(required ? 'update.requiredBody' : 'update.availableBody', { version: offer.versionName })}
      onBack={putOff}
    >
      {failed && <Text style={styles.failed}>{t('update.failed')}</Text>}
      <RootModalButton
        primary
        dimmed={isDownloading}
        label={isDownloading ? progress : t('update.now')}
        onPress={() => void update.install(offer)}
      />
      {!required && <RootModalButton label={t('update.later')} onPress={putOff} />}
    </RootModal>
  );
}

const PUT_OFF_KEY = 'update-prompt-seen-code';

/**
 * Null means there is nothing to offer. A failed request or read rejects instead, and the effect
 * above swallows that.
 */
async function findOffer(): Promise<UpdateManifest | null> {
  const manifest = await fetchUpdateManifest(await fetchPublicUrl());
  if (!manifest) return null;
  // Comes before the look at the stored code, so that an earlier Later can't hide a build that has
  // become required.
  if (isBelowMinimum(manifest)) {
    recordAction('update-gate', 'press', `forced ${manifest.versionCode}`);
    return manifest;
  }
  const putOff = await keyValueStore.get(PUT_OFF_KEY);
  return isNewer(manifest) && putOff !== `${manifest.versionCode}` ? manifest : null;
}

const styles = StyleSheet.create({
  failed: { color: theme.colors.danger, fontFamily: theme.fonts.body, fontSize: tvType.small },
});
