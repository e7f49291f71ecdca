/*
 * Lists what was watched under a heading for each day, and opens either a title's page or a panel
 * of its episodes. An entry can stand for several watched items: with one it leads straight to the
 * page, with more it sets openId and the panel appears. The panel is a second EntryList with ids
 * of single items, whereas the main list uses ids of entries. Both lists remove through the same
 * hook.
 */
import type { TFunction } from 'i18next';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text } from 'react-native';
import type { HistoryItemDto } from '@/api/contracts/userData';
import { useWatchHistory } from '@/data/library/history';
import { type HistoryEntry, historyPage } from '@/data/library/historyDays';
import { useHistoryRemoval } from '@/data/library/removals';
import { openItemPage } from '@/tv/shell/shell';
import { Panel } from '@/tv/ui/Panel';
import { text, theme } from '@/tv/ui/theme';
import { ENTRY_SIZE, type Entry, EntryList } from './EntryList';
import { LIST_GAP, ListPage, NoList } from './ListPage';

/** Seen at once in the panel of a series. */
const MOST_EPISODES = 5;

/** What was watched to its end, by days. */
export function HistoryPage() {
  const { t } = useTranslation();
  const history = useWatchHistory();
  const { days } = history;
  // The entries of all days without the headings, for finding one by its id.
  const entries = days.flatMap((day) => day.entries);
  // remove takes an entry with its items. A row hands over its whole entry; the panel makes up one
  // that holds the single episode, under that episode's own id.
  const { remove, actionKey } = useHistoryRemoval();
  const [openId, setOpenId] = useState<string | null>(null);
  // Found afresh at each render, so the panel follows the history: it shows the items that are
  // left, and goes away when no entry has the id any more.
  const opened = entries.find(({ id }) => id === openId);
  // Three items leave two in others, so the panel opens; a single item leaves none, and its page
  // opens at once.
  const open = ({ id, items: [item, ...others] }: HistoryEntry) => {
    if (others.length > 0) setOpenId(id);
    else openTitle(item);
  };
  const byId = (id: string) => entries.find((entry) => entry.id === id)!;

  // Entries at hand come before the state of the query: the list stays even when the query reports
  // an error, and NoList is for when there is nothing to show.
  return (
    <ListPage title={t('watchlist.historyTitle')} subtitle={t('watchlist.historySub')}>
      {entries.length > 0 ? (
        <EntryList
          entries={days.flatMap((day) => [
            { id: day.id, title: day.label, isHeading: true as const },
            ...day.entries.map((entry) => ({ ...rowOf(entry, t), action: t(actionKey(entry.id)) })),
          ])}
          onOpen={(id) => open(byId(id))}
          onAction={(id) => void remove(byId(id))}
          onNeedMore={history.askForMore}
          style={styles.days}
          testID="history"
        />
      ) : (
        <NoList of={history} empty={t('watchlist.historyEmpty')} />
      )}
      {opened && (
        <Panel title={opened.items[0].title} onClose={() => setOpenId(null)}>
          <Text style={styles.count}>{t('watchlist.historyEpisodes', { count: opened.items.length })}</Text>
          <EntryList
            entries={opened.items.map((item) => ({
              id: item.id,
              title: item.subtitle ?? item.title,
              tag: tagOf(item),
              action: t(actionKey(item.id)),
            }))}
            onOpen={() => {
              // The panel closes before the page opens. Whichever episode was selected, the page
              // is that of the first item, which also gives the panel its title.
              setOpenId(null);
              openTitle(opened.items[0]);
            }}
            onAction={(id) => void remove({ id, items: opened.items.filter((item) => item.id === id) })}
            style={{ height: ENTRY_SIZE * Math.min(MOST_EPISODES, opened.items.length) }}
            testID="episodes"
          />
        </Panel>
      )}
    </ListPage>
  );
}

/**
 * Needs at least one item. An entry of 3 shows their count as its subtitle and no tag; an entry of
 * 1 shows that item's own subtitle and tag.
 */
function rowOf({ id, items }: HistoryEntry, t: TFunction): Entry {
  const [first, ...others] = items;
  const { title, subtitle, posterUrl } = first;
  const picture = { url: posterUrl, isLogo: false };
  return others.length > 0
    ? { id, title, subtitle: t('watchlist.historyEpisodes', { count: items.length }), picture }
    : { id, title, subtitle, tag: tagOf(first), picture };
}

const tagOf = ({ source }: HistoryItemDto) => (source === 'trakt' ? { label: 'TRAKT', isGold: true } : null);

function openTitle(item: HistoryItemDto) {
  // Not every item has to have a page; without one, OK does nothing.
  const page = historyPage(item);
  if (page) openItemPage(page);
}

const styles = StyleSheet.create({
  /** The first day brings room of its own. */
  days: { flex: 1, marginTop: -LIST_GAP },
  count: { ...text.small, marginTop: -theme.spacing.sm, marginBottom: theme.spacing.md },
});
