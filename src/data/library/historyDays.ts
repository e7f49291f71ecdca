/*
 * Arranges watched items by local day and, within a day, folds the episodes of one series into one
 * entry; it also finds the page that an item opens. Both groupings keep the order in which groups
 * first appear, so items given newest first yield days and entries newest first without sorting.
 */
import type { TFunction } from 'i18next';
import type { HistoryItemDto } from '@/api/contracts/userData';
import { localDate } from '@/app/clocks';
import { dayBounds } from '@/data/guide/days';
import { type ItemPage, titlePage } from '@/data/itemPage';

/** One title, or the episodes of one series that were watched on the same day. */
export type HistoryEntry = { id: string; items: readonly [HistoryItemDto, ...HistoryItemDto[]] };

export type HistoryDay = { id: string; label: string; entries: readonly HistoryEntry[] };

/** Null once no list has it, and TMDB doesn't know it. */
export function historyPage({ kind, tmdbId, title, posterUrl, card }: HistoryItemDto): ItemPage | null {
  // An episode opens the page of its series. A card is looked at only when there is no tmdbId.
  if (tmdbId !== null)
    return titlePage(kind === 'episode' ? 'series' : 'movie', { tmdbId, title, posterUrl, year: null });
  return card?.type === 'movie' || card?.type === 'series' ? titlePage(card.type, card.data) : null;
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
  // Older days are labelled from local noon: a bare date would be parsed as midnight UTC and could
  // show the day before.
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
  // Episodes without a tmdbId are grouped by title. Films go by their own id, so two viewings of
  // one film stay two entries.
  const subjects = grouped(items, ({ id, kind, tmdbId, title }) =>
    kind === 'episode' ? `s:${tmdbId ?? title}` : `m:${id}`,
  );
  // One series can be folded on several days, so the id of such an entry includes the day to stay
  // unique.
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
