/*
 * Turns the items of home shelves into cards that are ready to draw. Each item goes to the builder
 * for its type, and the id which that builder chose is then replaced by one that carries the type.
 */
import type { ResumeEntry } from '@/api/contracts/home';
import { type Card, channelCard, listedCard, worldCard } from '@/data/cards';
import { minutesLeft } from '@/data/titles/progress';
import type { HomeItem, HomeShelf } from './homeModel';

export type HomeRail = { shelf: HomeShelf; cards: Card[] };

export const homeRail = (shelf: HomeShelf): HomeRail => ({ shelf, cards: homeCards(shelf.items) });

/**
 * The id comes after the spread, so it wins over the card's own.
 */
export const homeCards = (items: readonly HomeItem[]): Card[] =>
  items.map((item) => ({ ...cardOf(item), id: cardIdOf(item) }));

/** A shelf can hold a film and a series of the same number. */
function cardIdOf(item: HomeItem): string {
  const { data } = item;
  // The first field present decides: `canonicalRef`, then `id`, then `tmdbId`. A film with the id
  // 7 becomes `movie:7`, a series with the same id `series:7`.
  const id = 'canonicalRef' in data ? data.canonicalRef : 'id' in data ? data.id : data.tmdbId;
  return `${item.type}:${id}`;
}

function cardOf(item: HomeItem): Card {
  switch (item.type) {
    case 'resume':
      return resumeCard(item.data);
    case 'movie':
    case 'series':
      return listedCard(item.data);
    case 'tmdbMovie':
    case 'tmdbSeries':
      return worldCard(item.data);
    case 'channel':
      return channelCard(item.data);
  }
}

/** With the time that is left. */
function resumeCard(entry: ResumeEntry): Card {
  // A live entry needs both halves of its channel, otherwise `channel` is null; other kinds show
  // time left, such as `12'`.
  const { canonicalRef, title, subtitle, imageUrl, percent, kind, playRef } = entry;
  const { playlistId, extId } = playRef ?? {};
  const minutes = minutesLeft(entry);
  return {
    id: canonicalRef,
    shape: 'landscape',
    title,
    imageUrl,
    progressPercent: percent,
    ...(kind === 'live'
      ? { isLogo: true, channel: playlistId && extId ? { playlistId, extId } : null }
      : { overlayLeft: subtitle, overlayRight: minutes === null ? null : `${minutes}'` }),
  };
}
