/*
 * Lays out the start page of the library as two groups of tiles, each of which opens a page of its
 * own through the shell. The counts come from the same hooks and query options that the pages use.
 * A tile whose count isn't known yet is drawn without a number and can be opened all the same.
 */
import { useQuery } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { useAdultVisible } from '@/data/adult';
import { useLibrary } from '@/data/catalog/catalogStore';
import { useFavorites } from '@/data/library/favorites';
import { useHistoryCount } from '@/data/library/history';
import { scheduledReminders } from '@/data/library/reminderTexts';
import { useTraktList } from '@/data/library/traktList';
import { remindersOptions } from '@/data/reminders';
import { TraktLogo } from '@/drawings/traktMarks';
import { openPage } from '@/tv/shell/shell';
import { BellIcon, HistoryIcon, LiveIcon, StarIcon, WatchlistIcon } from '@/tv/ui/icons';
import { text, theme, tvMetrics } from '@/tv/ui/theme';
import { HubTile, type Tint } from './HubTile';

/**
 * satisfies checks each entry against Tint but keeps the names of the keys, so a misspelt
 * TINTS.gold fails to compile. The icons drawn here take the tint's ink, the colour that HubTile
 * gives the count; the Trakt logo is given none.
 */
const TINTS = {
  gold: { background: '#4A3110', plate: 'rgba(232,180,74,0.20)', ink: '#F0C463' },
  red: { background: '#3A1220', plate: 'rgba(237,72,74,0.18)', ink: '#FF6B6B' },
  blue: { background: '#152C52', plate: 'rgba(120,170,255,0.18)', ink: '#9DBEFF' },
  green: { background: '#0E3838', plate: 'rgba(90,220,200,0.18)', ink: '#6FE0D0' },
  violet: { background: '#2E1A4E', plate: 'rgba(180,130,255,0.18)', ink: '#C6A6FF' },
} satisfies Record<string, Tint>;

/** Where all that the user has saved, watched or planned is found. */
export function TvWatchlist() {
  const { t } = useTranslation();
  const library = useLibrary();
  const showsAdult = useAdultVisible();
  // Takes the same library and adult setting as the favorites page, so the tile's number agrees
  // with the count under that page's title.
  const { favorites } = useFavorites(library, showsAdult);
  // Only the count is needed here, and it is the same one that the Trakt page shows in its
  // subtitle.
  const { count: traktCount } = useTraktList(library, showsAdult);
  const historyCount = useHistoryCount();
  // These are the options that the reminders page uses, so both read one cached query. The tile
  // counts only what scheduledReminders lets through, as the page does; while there is no data the
  // count is undefined, which HubTile takes as 0.
  const { data: reminders } = useQuery(remindersOptions);
  // Only the first tile asks for the focus, so the page has one clear place to start. The guide's
  // tile passes no count and so never shows a number.
  return (
    <View style={styles.page}>
      <View style={styles.head}>
        <View style={styles.emblem}>
          <WatchlistIcon size={26} color={theme.colors.accent} />
        </View>
        <Text style={text.page}>{t('watchlist.title')}</Text>
      </View>
      <Group title={t('watchlist.lists')}>
        <HubTile
          autoFocus
          title={t('watchlist.myFavorites')}
          icon={<StarIcon size={30} color={TINTS.gold.ink} />}
          tint={TINTS.gold}
          count={favorites.length}
          onSelect={() => openPage('favorites', {})}
        />
        <HubTile
          title={t('watchlist.trakt')}
          icon={<TraktLogo size={34} />}
          tint={TINTS.red}
          count={traktCount}
          onSelect={() => openPage('traktWatchlist', {})}
        />
        <HubTile
          title={t('watchlist.historyTitle')}
          icon={<HistoryIcon size={30} color={TINTS.blue.ink} />}
          tint={TINTS.blue}
          count={historyCount}
          onSelect={() => openPage('history', {})}
        />
      </Group>
      <Group title={t('watchlist.plan')}>
        <HubTile
          title={t('watchlist.reminders')}
          icon={<BellIcon size={30} color={TINTS.violet.ink} />}
          tint={TINTS.violet}
          count={reminders && scheduledReminders(reminders).length}
          onSelect={() => openPage('reminders', {})}
        />
        <HubTile
          title={t('watchlist.guide')}
          icon={<LiveIcon size={30} color={TINTS.green.ink} />}
          tint={TINTS.green}
          onSelect={() => openPage('guide', {})}
        />
      </Group>
    </View>
  );
}

/**
 * The tiles stand in one row that doesn't wrap. HubTile's width is reckoned for three of them, so
 * a fourth would not fit.
 */
const Group = ({ title, children }: { title: string; children: ReactNode }) => (
  <View style={styles.group}>
    <Text style={styles.groupTitle}>{title}</Text>
    <View style={styles.tiles}>{children}</View>
  </View>
);

/**
 * The gap between tiles gives up two ring widths and the row starts one further left, which makes
 * up for a ring's width around each tile. Were spacing.md 16 and the ring 3, the gap would be 10,
 * and 3 + 10 + 3 puts 16 between the faces of two tiles, the gap that HubTile's width reckons
 * with.
 */
const styles = StyleSheet.create({
  page: {
    flex: 1,
    gap: theme.spacing.lg,
    paddingVertical: tvMetrics.overscanY,
    paddingLeft: tvMetrics.contentLeft,
    paddingRight: tvMetrics.overscanX,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  emblem: {
    width: 42,
    height: 42,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: theme.radius.md,
    backgroundColor: theme.colors.accentSoft,
  },
  group: { gap: theme.spacing.sm },
  groupTitle: { ...text.heading, color: theme.colors.accent },
  tiles: {
    flexDirection: 'row',
    gap: theme.spacing.md - 2 * theme.focus.ringWidth,
    marginLeft: -theme.focus.ringWidth,
  },
});
