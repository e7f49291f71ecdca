import type { ChannelDto } from '@/api/contracts/catalog';
import type { ShelfDto, ShelfItem } from '@/api/contracts/home';
import type { FixtureCardDto } from '@/api/contracts/sports';
import type { Card } from '@/data/cards';
import { homeCards } from '@/data/home/homeCards';
import { AT_HAND, type LayoutEntry, layoutRows } from '@/data/home/homeLayout';
import { type HomeItem, isFixtureShelf, isHomeItem } from '@/data/home/homeModel';

export type HomeRail = Pick<ShelfDto, 'id' | 'titleKey' | 'titleParams'> & {
  /** Either these, or the items and what they look like. */
  matches: readonly FixtureCardDto[];
  items: readonly HomeItem[];
  cards: readonly Card[];
};

type HomeInputs = {
  shelves: readonly ShelfDto[];
  /** By the user, whose order then holds. */
  layout: readonly LayoutEntry[] | null;
  /** The first of the playlist; null while they are awaited. */
  channels: readonly ChannelDto[] | null;
};

const OWN_CHANNELS = ['live_recent', 'my_channels'];

/**
 * One tap leads to what was begun, and one to a channel: who has none of their own yet finds others in their place,
 * unless they want no channels there.
 */
export function homeRails({ shelves, layout, channels }: HomeInputs): readonly HomeRail[] {
  const filled = shelves.map(railOf).filter(({ matches, items }) => matches.length > 0 || items.length > 0);
  const rails = new Map(filled.map((rail) => [rail.id, rail]));
  const ids = layoutRows(layout, shelves, AT_HAND).flatMap(({ shelfId, hidden }) => (hidden ? [] : shelfId));
  const ownChannels = ids.filter((id) => OWN_CHANNELS.includes(id));
  const placeOfOthers = ownChannels.some((id) => rails.has(id)) ? undefined : ownChannels[0];
  const others = placeOfOthers ? firstChannels(channels) : [];
  // Of a list that has hardly anything else, the new ones are the first ones once more.
  if (others.length > 0 && rails.get('recently_added')?.items[0]?.type === 'channel')
    rails.delete('recently_added');
  return ids.flatMap((id) => (id === placeOfOthers ? others : (rails.get(id) ?? [])));
}

function railOf(shelf: Omit<ShelfDto, 'ttlSec'>): HomeRail {
  const isOfMatches = isFixtureShelf(shelf);
  const items = isOfMatches ? [] : shelf.items.filter(isHomeItem);
  return {
    ...shelf,
    matches: isOfMatches ? shelf.items.flatMap((item) => (item.type === 'fixture' ? item.data : [])) : [],
    items,
    cards: homeCards(items),
  };
}

export const FIRST_CHANNELS = 'first_channels';

/** Empty while they are awaited, so that nothing moves when they come. */
function firstChannels(channels: readonly ChannelDto[] | null): HomeRail[] {
  if (channels?.length === 0) return [];
  const items = (channels ?? []).map((data): ShelfItem => ({ type: 'channel', data }));
  return [railOf({ id: FIRST_CHANNELS, titleKey: 'nav.liveTv', layout: 'channel', items })];
}
