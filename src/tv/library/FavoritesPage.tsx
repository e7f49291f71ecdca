import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useAdultVisible } from '@/data/adult';
import { useFavorites } from '@/data/library/favorites';
import { useFavoriteRemoval } from '@/data/library/removals';
import { ChipRow } from '@/tv/ui/ChipRow';
import { EntryList } from './EntryList';
import { ListPage, NoList } from './ListPage';
import { openEntry } from './openEntry';

/** The films, series and channels that the user has saved. */
export function FavoritesPage() {
  const { t } = useTranslation();
  const { favorites, query } = useFavorites();
  const showsAdult = useAdultVisible();
  const { remove, actionKey } = useFavoriteRemoval();
  const [chosen, setChosen] = useState('content');

  const isChannel = ({ follow }: (typeof favorites)[number]) => follow.entityType === 'channel';
  const sections = [
    { id: 'content', items: favorites.filter((favorite) => !isChannel(favorite)) },
    { id: 'channels', items: favorites.filter(isChannel) },
  ].filter(({ items }) => items.length > 0);
  const shown = sections.find(({ id }) => id === chosen) ?? sections[0];
  const byId = (id: string) => favorites.find(({ follow }) => follow.id === id)!;

  return (
    <ListPage
      title={t('watchlist.myFavorites')}
      subtitle={shown && t('watchlist.count', { count: favorites.length })}
    >
      {sections.length > 1 && (
        <ChipRow
          width={170}
          items={sections.map(({ id, items }) => ({
            id,
            label: `${t(`watchlist.${id}`)} · ${items.length}`,
            selected: id === shown?.id,
          }))}
          onItemSelect={({ id }) => setChosen(id)}
          testID="favorite-kinds"
        />
      )}
      {shown ? (
        <EntryList
          key={shown.id}
          entries={shown.items.map(({ follow, title, imageUrl, item }) => ({
            id: follow.id,
            title,
            subtitle: [t(`watchlist.kind_${follow.entityType}`), !item && t('watchlist.unavailable')]
              .filter(Boolean)
              .join(' · '),
            picture: { url: imageUrl, isLogo: follow.entityType === 'channel' },
            action: t(actionKey(follow.id)),
          }))}
          onOpen={(id) => openEntry(byId(id).item, showsAdult)}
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
