import type { CategoryDto } from '@/api/contracts/catalog';

/** Names a group across playlists in the user's pinned and hidden groups. */
export const groupKey = (playlistId: string | null, { kind, id }: Pick<CategoryDto, 'kind' | 'id'>) =>
  `${playlistId}:${kind}:${id}`;

/** For lists that another device may have changed since: what the user sees and wants is the same on both. */
export function withOrWithout<Item>(items: readonly Item[], item: Item, isWanted: boolean): Item[] {
  if (!isWanted) return items.filter((other) => other !== item);
  return items.includes(item) ? [...items] : [...items, item];
}

/** For choosing among them: the adult ones last, otherwise by name. */
export const groupsByName = (categories: readonly CategoryDto[]): CategoryDto[] => {
  const { compare } = new Intl.Collator();
  return categories.toSorted((a, b) => Number(a.adult) - Number(b.adult) || compare(a.name, b.name));
};
