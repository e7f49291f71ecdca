import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { expiringPlaylists, type PlaylistExpiry } from '@/app/expiry';
import { useModalGateStore } from '@/app/modalGate';
import { usePlaylists } from '@/data/playlists';
import { keyValueStore } from '@/native/keyValueStore';
import { RootModal, RootModalButton } from './RootModal';

/** Once a day, names the list whose provider account runs out first. */
export function ExpiryReminder() {
  const { t, i18n } = useTranslation();
  const { data: playlists } = usePlaylists();
  const [shown, setShown] = useState<PlaylistExpiry | null>(null);
  // A forced update counts more, and would else lie below.
  const isFree = useModalGateStore(({ count }) => count === 0);

  useEffect(() => {
    const soonest = expiringPlaylists(playlists ?? [])[0];
    if (!soonest || !isFree) return;
    let isOutdated = false;
    firstTimeToday(soonest.playlistId, () => !isOutdated).then(
      (isFirst) => isFirst && setShown(soonest), // once marked, a newer list would stay silent
      () => {}, // tomorrow is another day
    );
    return () => {
      isOutdated = true;
    };
  }, [playlists, isFree]);

  if (!shown) return null;
  const close = () => setShown(null);
  const date = shown.expiresAt.toLocaleDateString(i18n.language, {
    day: 'numeric',
    month: 'long',
    year: 'numeric',
  });
  const values = { name: shown.playlistName, date, count: shown.days };
  return (
    <RootModal
      title={t(shown.expired ? 'expiry.expiredTitle' : 'expiry.soonTitle')}
      body={t(shown.expired ? 'expiry.expiredBody' : 'expiry.soonBody', values)}
      onBack={close}
    >
      <RootModalButton primary label={t('common.ok')} onPress={close} />
    </RootModal>
  );
}

/** The mark is set before the message shows: closing the app doesn't bring it back the same day. */
async function firstTimeToday(playlistId: string, isCurrent: () => boolean): Promise<boolean> {
  const key = `expiry-reminder-seen:${playlistId}:${new Date().toISOString().slice(0, 10)}`;
  if ((await keyValueStore.get(key)) !== null || !isCurrent()) return false;
  await keyValueStore.set(key, '1');
  return true;
}
