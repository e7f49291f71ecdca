/*
 * Shows the saved favorites one section at a time, with chips to switch between sections when
 * there is more than one. The hook gives both the favorites and their query; the sections are
 * worked out anew at each render, and only the choice of a chip is state. Rows carry just ids, so
 * opening and removing look the favorite up again.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useAdultVisible } from '@/data/adult';
import { useLibrary } from '@/data/catalog/catalogStore';
import { favoriteLine, favoriteSections, useFavorites } from '@/data/library/favorites';
import { useFavoriteRemoval } from '@/data/library/removals';
import { openCard } from '@/tv/shell/openCard';
import { ChipRow } from '@/tv/ui/ChipRow';
import { EntryList } from './EntryList';
import { ListPage, NoList } from './ListPage';

/** The films, series and channels that the user has saved. */
export function FavoritesPage() {
  const { t } = useTranslation();
  const { favorites, query } = useFavorites(useLibrary(), useAdultVisible());
  const { remove, actionKey } = useFavoriteRemoval();
  const [chosen, setChosen] = useState('content');

  const sections = favoriteSections(favorites);
  // If no section has the chosen id, the first one is shown instead, while the choice itself stays
  // and applies again once its section is back. Without sections this is undefined, and NoList
  // takes the place of the list.
  const shown = sections.find(({ id }) => id === chosen) ?? sections[0];
  const byId = (id: string) => favorites.find(({ follow }) => follow.id === id)!;

  // The key on EntryList mounts a new list for each section, rather than handing other entries to
  // the old one. Only the channels section draws its pictures as logos.
  return (
    <ListPage
      title={t('watchlist.myFavorites')}
      subtitle={shown && t('watchlist.count', { count: favorites.length })}
    >
      {sections.length > 1 && (
        <ChipRow
          width={170}
          items={sections.map(({ id, titleKey, items }) => ({
            id,
            label: `${t(titleKey)} · ${items.length}`,
            selected: id === shown?.id,
          }))}
          onItemSelect={({ id }) => setChosen(id)}
          testID="favorite-kinds"
        />
      )}
      {shown ? (
        <EntryList
          key={shown.id}
          entries={shown.items.map((favorite) => ({
            id: favorite.follow.id,
            title: favorite.title,
            subtitle: favoriteLine(favorite, t),
            picture: { url: favorite.imageUrl, isLogo: shown.id === 'channels' },
            action: t(actionKey(favorite.follow.id)),
          }))}
          onOpen={(id) => openCard(byId(id).item)}
          onAction={(id) => void remove(byId(id).follow)}
          style={{ flex: 1 }}
          testID="favorites"
        />
      ) : (
        <NoList of={query} empty={t('watchlist.emptyFavorites')} refreshKey="common.retry" />
      )}
    </ListPage>
  );
}
