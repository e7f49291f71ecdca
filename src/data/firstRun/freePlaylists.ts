import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useAttempt } from '@/app/useAttempt';
import { brandInfo } from '@/brand';
import { usePlaylists } from '@/data/playlists';
import { addPlaylist } from '@/data/settings/playlistForm';

/** Each with a text `settings.demo_…`. */
const PATHS = {
  sports: 'categories/sports',
  movies: 'categories/movies',
  news: 'categories/news',
  tr: 'countries/tr',
  de: 'countries/de',
  uk: 'countries/uk',
  us: 'countries/us',
  fr: 'countries/fr',
  es: 'countries/es',
};

type FreePlaylistId = keyof typeof PATHS;

const IDS = Object.keys(PATHS) as FreePlaylistId[];

/** An installation without an address for them offers none. */
export const hasFreePlaylists = brandInfo.freeListsUrl !== '';

/**
 * Public lists for whoever has no provider. The service fetches them like any other, and they bear their names in
 * the language of that moment, by which they are known again.
 */
export function useFreePlaylists(onAdded?: () => void) {
  const { t } = useTranslation();
  const { data: playlists } = usePlaylists();
  const [addingId, setAddingId] = useState<FreePlaylistId | null>(null);
  const { isBusy, errorKey, attempt } = useAttempt();
  const add = (id: FreePlaylistId) => {
    if (isBusy) return;
    setAddingId(id);
    void attempt(async () => {
      const url = `${brandInfo.freeListsUrl}/iptv/${PATHS[id]}.m3u`;
      await addPlaylist({ name: t(`settings.demo_${id}`), type: 'm3u', url });
      onAdded?.();
    });
  };
  return {
    lists: IDS.map((id) => {
      const title = t(`settings.demo_${id}`);
      return {
        id,
        title,
        isAdded: !!playlists?.some(({ name }) => name === title),
        isBusy: isBusy && id === addingId,
        problemKey: id === addingId ? errorKey : null,
      };
    }),
    add,
  };
}
