import type { TFunction } from 'i18next';
import type { MovieCardDto, SeriesCardDto } from '@/api/contracts/catalog';
import { parseRef } from '@/api/contracts/refs';
import type { HistoryItemDto } from '@/api/contracts/userData';
import { localDate } from '@/app/clocks';
import { dayBounds } from '@/data/guide/days';
import { type ItemPage, titlePage } from '@/data/itemPage';

/** One title, or the episodes of one series that were watched on the same day. */
export type HistoryEntry = { id: string; items: readonly [HistoryItemDto, ...HistoryItemDto[]] };

export type HistoryDay = { id: string; label: string; entries: readonly HistoryEntry[] };

type Titles = { movies: readonly MovieCardDto[]; series: readonly SeriesCardDto[] };

/** By TMDB's number a title has a page without its playlist; any other has to be in the one that shows. */
export function historyPage(
  { kind, canonicalRef, itemId, tmdbId, title, posterUrl }: HistoryItemDto,
  { movies, series }: Titles,
): ItemPage | null {
  const listed =
    kind === 'episode'
      ? () => series.find(({ id }) => id === seriesIdOf(canonicalRef))
      : () => movies.find(({ id }) => id === itemId);
  const found = tmdbId === null ? listed() : { tmdbId, title, posterUrl, year: null };
  return found ? titlePage(kind === 'episode' ? 'series' : 'movie', found) : null;
}

function seriesIdOf(episodeRef: string): string | null {
  const ref = parseRef(episodeRef);
  return ref?.type === 'episode' && 'itemId' in ref.series ? ref.series.itemId : null;
}

/** `items` newest first. */
export function historyDays(
  items: readonly HistoryItemDto[],
  now: number,
  language: string,
  t: TFunction,
): HistoryDay[] {
  const days = grouped(items, ({ watchedAt }) => localDate(Date.parse(watchedAt)));
  const today = localDate(now);
  const yesterday = localDate(dayBounds(-1, now).startMs);
  return [...days].map(([day, watched]) => ({
    id: day,
    label:
      day === today
        ? t('watchlist.historyToday')
        : day === yesterday
          ? t('watchlist.historyYesterday')
          : new Date(`${day}T12:00`).toLocaleDateString(language, LONG_DATE),
    entries: foldDay(day, watched),
  }));
}

const LONG_DATE = { day: 'numeric', month: 'long', year: 'numeric' } as const;

/** A series stands where its latest episode of the day does. */
function foldDay(day: string, items: readonly HistoryItemDto[]): HistoryEntry[] {
  const subjects = grouped(items, ({ id, kind, tmdbId, title }) =>
    kind === 'episode' ? `s:${tmdbId ?? title}` : `m:${id}`,
  );
  return [...subjects].map(([subject, watched]) => ({
    id: watched.length > 1 ? `${day}:${subject}` : watched[0].id,
    items: watched,
  }));
}

function grouped<Item>(items: readonly Item[], keyOf: (item: Item) => string) {
  const groups = new Map<string, [Item, ...Item[]]>();
  for (const item of items) {
    const group = groups.get(keyOf(item));
    if (group) group.push(item);
    else groups.set(keyOf(item), [item]);
  }
  return groups;
}
