import type { ChannelDto } from '@/api/contracts/catalog';
import type { ShelfDto, ShelfItem } from '@/api/contracts/home';
import type { FixtureCardDto } from '@/api/contracts/sports';
import type { Card } from '@/data/cards';
import { homeCards } from '@/data/home/homeCards';
import { AT_HAND } from '@/data/home/homeLayout';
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
  isArranged: boolean;
  /** The first of the playlist; null while they are awaited. */
  channels: readonly ChannelDto[] | null;
};

/** One tap leads to what was begun, and one to a channel, also for who has watched none yet. */
export function homeRails({ shelves, isArranged, channels }: HomeInputs): readonly HomeRail[] {
  const rails = shelves.map(railOf).filter(({ matches, items }) => matches.length > 0 || items.length > 0);
  if (isArranged) return rails;
  const [begun, ...own] = AT_HAND.map((wanted) => rails.filter(({ id }) => id === wanted));
  const ownChannels = own.flat();
  const rest = rails.filter(({ id }) => !AT_HAND.includes(id));
  return [...begun!, ...(ownChannels.length > 0 ? ownChannels : firstChannels(channels)), ...rest];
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
