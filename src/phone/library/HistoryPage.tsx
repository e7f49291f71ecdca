/*
 * Shows the watch history as one flat list: a heading for each day, its entries, the episodes of
 * those that are open, and a last row that asks for more. The days come from useWatchHistory, and
 * the page itself keeps only which entries are open. A memo turns both into items, which heightOf
 * measures and drawItem draws. Both tell the kinds apart by the keys an item has, so they must be
 * changed together.
 */
import { memo, useEffect, useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { HistoryItemDto } from '@/api/contracts/userData';
import { useSteady } from '@/app/useSteady';
import { clockText } from '@/data/clockText';
import { removeFromHistory, useWatchHistory } from '@/data/library/history';
import { type HistoryEntry, historyPage } from '@/data/library/historyDays';
import { TRAKT_PURPLE } from '@/drawings/traktMarks';
import { Touchable } from '@/native/touch/Touchable';
import { showFailure } from '@/phone/shell/Message';
import { openItemPage } from '@/phone/shell/openCard';
import { WatchlistIcon } from '@/phone/ui/icons';
import { MoreState } from '@/phone/ui/MoreState';
import { colors, space, text } from '@/phone/ui/theme';
import { EntryPage } from './EntryPage';
import { ENTRY_HEIGHT, EntryPicture, EntryRow, RemoveButton } from './EntryRow';
import { HEADING_HEIGHT, Heading } from './Heading';

/**
 * An item is known by having `entry`, `episode` or `title`, and what has none of them is taken for
 * MORE. A new kind needs a key of its own and a branch in both functions.
 */
type Item =
  | { id: string; isHeading: true; title: string }
  | { id: string; entry: HistoryEntry; isOpen: boolean }
  | { id: string; episode: HistoryItemDto }
  | typeof MORE;

/** What was watched to its end, by days. The episodes of a series fold into one row. */
export function HistoryPage() {
  const { t } = useTranslation();
  const history = useWatchHistory();
  const { days, hasMore } = history;
  const [openIds, setOpenIds] = useState<readonly string[]>([]);
  // Makes a new array each time, which the memo below needs to notice the change. The function
  // goes to every EntryOfDay, whose own memo would be of no use if it were a new one at each
  // render.
  const toggle = useSteady((id: string) =>
    setOpenIds(openIds.includes(id) ? openIds.filter((openId) => openId !== id) : [...openIds, id]),
  );
  const items = useMemo(() => {
    const rows = days.flatMap((day): Item[] => [
      { id: day.id, isHeading: true, title: day.label },
      ...day.entries.flatMap((entry): Item[] => {
        // An id may stay in openIds after its group has shrunk to one item, so the length is
        // checked as well. An open entry of three items gives four rows: itself and its three
        // episodes.
        const isOpen = openIds.includes(entry.id);
        const episodes = isOpen && entry.items.length > 1 ? entry.items : [];
        return [
          { id: entry.id, entry, isOpen },
          ...episodes.map((episode) => ({ id: `episode ${episode.id}`, episode })),
        ];
      }),
    ]);
    // Without rows MORE is left out even if there is more, because EntryPage shows its empty state
    // only when the list has no items.
    return rows.length > 0 && hasMore ? [...rows, MORE] : rows;
  }, [days, openIds, hasMore]);
  return (
    <EntryPage
      title={t('watchlist.historyTitle')}
      of={history}
      icon={<WatchlistIcon size={40} color={colors.textSecondary} />}
      empty={t('watchlist.historyEmpty')}
      items={items}
      sizeOf={heightOf}
      drawItem={(item) => {
        if ('entry' in item) return <EntryOfDay entry={item.entry} isOpen={item.isOpen} onToggle={toggle} />;
        if ('episode' in item) return <WatchedEpisode episode={item.episode} />;
        if ('title' in item) return <Heading title={item.title} />;
        return <Rest {...history} />;
      }}
    />
  );
}

const MORE = { id: 'more' };
const EPISODE_HEIGHT = 48;

/**
 * These must match the heights in the styles. A day with one open entry of three episodes takes 44
 * + 80 + 3 * 48 = 268. MORE has neither key and gets the height of an entry.
 */
function heightOf(item: Item) {
  if ('title' in item) return HEADING_HEIGHT;
  return 'episode' in item ? EPISODE_HEIGHT : ENTRY_HEIGHT;
}

type RestProps = Pick<ReturnType<typeof useWatchHistory>, 'hasFailedMore' | 'askForMore' | 'error'>;

/** Drawn when the end comes near. While the list is being renewed asking does nothing, so it is done each time. */
function Rest({ hasFailedMore, askForMore, error }: RestProps) {
  // Without a dependency list this runs after every render of the row. The check keeps a failed
  // request from being repeated over and over; from then on it takes a retry by the user.
  useEffect(() => {
    if (!hasFailedMore) askForMore();
  });
  return <MoreState error={hasFailedMore ? error : null} onRetry={askForMore} />;
}

type EntryOfDayProps = { entry: HistoryEntry; isOpen: boolean; onToggle: (id: string) => void };

const EntryOfDay = memo(function EntryOfDay({ entry: { id, items }, isOpen, onToggle }: EntryOfDayProps) {
  const { t } = useTranslation();
  // The first item lends the row its title and poster, so an entry must hold at least one; an
  // empty one would throw here.
  const [{ title, subtitle, posterUrl }, ...others] = items;
  // A group opens and closes at a tap, counts all its items, the first included, and is removed as
  // a whole. A single item opens its own page.
  const isGroup = others.length > 0;
  return (
    <EntryRow
      picture={<EntryPicture url={posterUrl} name={title} />}
      title={title}
      subtitle={isGroup ? t('watchlist.historyEpisodes', { count: items.length }) : subtitle}
      tag={items.some(({ source }) => source === 'trakt') && <Text style={styles.trakt}>Trakt</Text>}
      isExpanded={isGroup ? isOpen : undefined}
      onPress={isGroup ? () => onToggle(id) : opening(items[0])}
      remove={{ label: t('watchlist.historyRemove'), onPress: () => remove(items) }}
    />
  );
});

const WatchedEpisode = memo(function WatchedEpisode({ episode }: { episode: HistoryItemDto }) {
  const { t } = useTranslation();
  // Undefined where historyPage finds no page. The row then can't be pressed, but its remove
  // button still works.
  const open = opening(episode);
  return (
    <View style={styles.episode}>
      <Touchable disabled={!open} onPress={() => open?.()} style={styles.episodeMain}>
        <Text numberOfLines={1} style={styles.episodeTitle}>
          {episode.subtitle ?? episode.title}
        </Text>
        <Text style={styles.time}>{clockText(episode.watchedAt)}</Text>
      </Touchable>
      <RemoveButton label={t('watchlist.historyRemove')} onPress={() => remove([episode])} />
    </View>
  );
});

function opening(item: HistoryItemDto) {
  const page = historyPage(item);
  return page ? () => openItemPage(page) : undefined;
}

/**
 * Nobody waits for the removal, so a failure has to be caught here to reach the user as a message.
 */
const remove = (items: readonly HistoryItemDto[]) => void removeFromHistory(items).catch(showFailure);

const styles = StyleSheet.create({
  trakt: { ...text.caption, color: TRAKT_PURPLE, fontWeight: '800' },
  episode: { flexDirection: 'row', height: EPISODE_HEIGHT, paddingRight: space.xs },
  episodeMain: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', paddingLeft: 76 },
  episodeTitle: { ...text.label, flex: 1 },
  time: { ...text.figures, marginLeft: space.sm, color: colors.textSecondary, fontWeight: '500' },
});
