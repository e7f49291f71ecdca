/*
 * Draws a rail of a collection's films, where a tap on a card opens that film's page. Without a
 * collection, or with one that has no parts, it draws nothing.
 */
import { useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import type { TitleDetailDto } from '@/api/contracts/titles';
import { worldCard } from '@/data/cards';
import { useRootNav } from '@/phone/shell/routes';
import { MediaRail } from '@/phone/ui/MediaRail';

type Collection = TitleDetailDto['collection'] | undefined;

/** The films that belong together, with a badge on those in the user's lists. */
export function CollectionRail({ collection }: { collection: Collection }) {
  const { t } = useTranslation();
  const { push } = useRootNav();
  // Each part's `name` is repeated as `title`, and the result is kept until `collection` changes.
  const films = useMemo(
    () => (collection?.parts ?? []).map((part) => ({ ...part, title: part.name })),
    [collection],
  );
  // An absent collection gives no films and ends here, which is what makes `collection!` below
  // hold.
  if (films.length === 0) return null;
  return (
    <MediaRail
      title={collection!.name}
      cards={films.map((film) => ({
        ...worldCard(film),
        badge: film.inLibrary ? t('tv.detail.inLibraryBadge') : null,
      }))}
      onOpen={(index) => push('MovieDetail', { film: films[index]! })}
    />
  );
}
