/*
 * Shows what the user has saved as one flat list in which a heading is followed by the entries of
 * its section. The favorites come from a hook that also hands over its query; they are grouped
 * into sections, flattened into items, and given to EntryPage, which gets a height and a drawing
 * function for them. A press on a row opens its card, and removal unfollows it.
 */
import { memo, useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { useAdultListed } from '@/data/adult';
import { setFollowed } from '@/data/follows';
import { type Favorite, favoriteLine, favoriteSections, useFavorites } from '@/data/library/favorites';
import { usePhoneLibrary } from '@/data/phoneLists';
import { showFailure } from '@/phone/shell/Message';
import { openCard } from '@/phone/shell/openCard';
import { StarIcon } from '@/phone/ui/icons';
import { colors } from '@/phone/ui/theme';
import { EntryPage } from './EntryPage';
import { ENTRY_HEIGHT, EntryPicture, EntryRow } from './EntryRow';
import { HEADING_HEIGHT, Heading } from './Heading';

/**
 * The `favorite` key tells the two shapes apart below, so a heading must not carry one.
 */
type Item = { id: string; isHeading: true; title: string } | { id: string; favorite: Favorite };

/** The films, series and channels that the user has saved. */
export function MyFavoritesPage() {
  const { t } = useTranslation();
  const { favorites, query } = useFavorites(usePhoneLibrary(), useAdultListed());
  // Two sections with 3 and 1 favorites become 6 items: heading, 3 rows, heading, 1 row.
  const items = useMemo(
    () =>
      favoriteSections(favorites).flatMap((section): Item[] => [
        { id: section.id, isHeading: true, title: t(section.titleKey) },
        ...section.items.map((favorite) => ({ id: favorite.follow.id, favorite })),
      ]),
    [favorites, t],
  );
  return (
    <EntryPage
      title={t('watchlist.myFavorites')}
      of={query}
      icon={<StarIcon size={40} color={colors.textSecondary} />}
      empty={t('watchlist.emptyFavorites')}
      items={items}
      sizeOf={heightOf}
      drawItem={drawItem}
    />
  );
}

/**
 * Tests the same key as drawItem, so the height told for an item belongs to what is drawn.
 */
const heightOf = (item: Item) => ('favorite' in item ? ENTRY_HEIGHT : HEADING_HEIGHT);
const drawItem = (item: Item) =>
  'favorite' in item ? <FavoriteRow favorite={item.favorite} /> : <Heading title={item.title} />;

/**
 * Gets the favorite itself, not the item around it: items are rebuilt with the list, and memo can
 * skip a row whose favorite is still the same object.
 */
const FavoriteRow = memo(function FavoriteRow({ favorite }: { favorite: Favorite }) {
  const { t } = useTranslation();
  // `item` can be missing; the row then has no press action but can still be removed.
  const { follow, title, imageUrl, item } = favorite;
  const { entityType, entityRef } = follow;
  return (
    <EntryRow
      picture={<EntryPicture url={imageUrl} name={title} isLogo={entityType === 'channel'} />}
      title={title}
      subtitle={favoriteLine(favorite, t)}
      onPress={item ? () => openCard(item) : undefined}
      remove={{
        label: t('watchlist.remove'),
        // Nothing awaits this promise, so the catch is what brings a failure to the user.
        onPress: () => void setFollowed({ entityType, entityRef }, false).catch(showFailure),
      }}
    />
  );
});
