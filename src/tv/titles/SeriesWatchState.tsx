/*
 * Lets the user mark a season, an episode or a whole series as watched or not, in three columns:
 * seasons, episodes of the chosen season, and buttons for many at once. Everything shown is
 * derived on each render from useSeriesMarks, so counts, rows and buttons agree with one another.
 * Writes go out through attempt and are not awaited here. Choosing a season changes the second
 * column, and the first two buttons of the third act on that same season.
 */
import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import type { TraktLook } from '@/data/links/traktLook';
import type { SeriesCopy } from '@/data/titles/progress';
import { useSeriesMarks } from '@/data/titles/useSeriesMarks';
import { TRAKT_PURPLE } from '@/drawings/traktMarks';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import type { FocusGuideRef } from '@/native/focus/types';
import { FocusList } from '@/native/list/FocusList';
import { ConfirmPanel } from '@/tv/ui/ConfirmPanel';
import { StateMessage } from '@/tv/ui/StateMessage';
import { TvButton } from '@/tv/ui/TvButton';
import { text, theme } from '@/tv/ui/theme';
import { WatchedMark } from './WatchedMark';

type SeriesWatchStateProps = {
  title: string;
  copy: SeriesCopy;
  look: TraktLook;
  /**
   * Receives the promise of each write started here. This component does not look at the outcome
   * itself.
   */
  attempt: (write: Promise<void>) => void;
};

/**
 * Used by both the list and the row style, which must agree: FocusList is told 54 + 2 = 56 per
 * line, while the row itself is 54 high.
 */
const ROW = { height: 54, gap: 2 };

/** Seasons, their episodes, and what can be done with all of them at once. */
export function SeriesWatchState({ title, copy, look, attempt }: SeriesWatchStateProps) {
  const { t } = useTranslation();
  const marks = useSeriesMarks(copy);
  const { query, items, seasons, season, isMarked, isBusy } = marks;
  // Unmarking the whole series is the one action that asks first; the other buttons write at once.
  // This hook and the ref below must stay above the early returns, since React needs the same
  // hooks in every render.
  const [isClearing, setClearing] = useState(false);
  const seasonList = useRef<FocusGuideRef>(null);
  if (query.isError) {
    const retry = { label: t('common.retry'), onPress: () => void query.refetch() };
    return <StateMessage message={t('tv.detail.loadError')} retry={retry} />;
  }
  if (marks.isLoading) return <StateMessage loading message={t('common.loading')} />;
  // From here on season is a number, which inSeason and the list's startId below rely on.
  if (season === undefined) return <StateMessage message={t('tv.detail.noEpisodes')} />;

  // Works for any list of items, so one season and the whole series are counted by the same rule.
  const countOf = (some: typeof items) => some.filter(isMarked).length;
  const progressOf = (some: typeof items) =>
    t('tv.detail.seasonWatchedProgress', { watched: countOf(some), count: some.length });
  const shown = marks.inSeason(season);
  // Serves the season and the series alike. The write is handed over first and the focus moves
  // right after, without waiting for the answer.
  const mark = (some: typeof items, watched: boolean) => {
    attempt(marks.markAll(some, watched));
    // The button goes when all is marked. In its place stands what undoes it, for a second OK to hit.
    seasonList.current?.requestTVFocus();
  };

  // A season gets its mark when all of its episodes are marked. With 3 of 10 the state is 'none',
  // which draws nothing, and the subtitle alone tells the progress.
  const seasonRows = seasons.map((number): Row => {
    const some = marks.inSeason(number);
    return {
      id: `${number}`,
      title: t('tv.series.season', { number }),
      subtitle: progressOf(some),
      isChosen: number === season,
      state: countOf(some) === some.length ? 'marked' : 'none',
      look,
    };
  });
  // Busy is tested first, so an episode being written shows the spinner whether or not it is
  // marked already. The list that takes these rows is keyed by season and starts anew when another
  // is chosen.
  const episodeRows = shown.map((item): Row => {
    const { season: s, episode: e, title: name } = item.episode;
    return {
      id: item.id,
      title: t('tv.detail.epLabel', { s, e }),
      subtitle: name ?? t('tv.series.episode', { number: e }),
      state: isBusy(item) ? 'busy' : isMarked(item) ? 'marked' : 'open',
      look,
    };
  });
  return (
    <View style={styles.columns}>
      <TVFocusGuideView ref={seasonList} autoFocus style={styles.seasons}>
        <Text style={styles.heading}>{t('tv.watchManager.seasons')}</Text>
        <Rows
          rows={seasonRows}
          startId={`${season}`}
          onSelect={(id) => marks.choose(Number(id))}
          hasTVPreferredFocus
          testID="manage-seasons"
        />
      </TVFocusGuideView>
      <TVFocusGuideView autoFocus style={styles.episodes}>
        <Text style={styles.heading}>{t('tv.detail.episodes')}</Text>
        <Rows
          key={season}
          rows={episodeRows}
          onSelect={(id) => {
            // The row knows its id but not its item, so the item is looked up among those shown
            // now. An id that is no longer there does nothing.
            const found = shown.find((item) => item.id === id);
            if (found) attempt(marks.toggle(found));
          }}
          testID="manage-episodes"
        />
      </TVFocusGuideView>
      <TVFocusGuideView autoFocus style={styles.actions}>
        <Text style={styles.heading}>{t('tv.watchManager.manage')}</Text>
        <Text style={text.small}>{progressOf(shown)}</Text>
        {countOf(shown) < shown.length && (
          <TvButton
            stretch
            busy={shown.some(isBusy)}
            label={t('tv.detail.markSeasonWatched')}
            onSelect={() => mark(shown, true)}
          />
        )}
        {countOf(shown) > 0 && (
          <TvButton
            stretch
            kind="ghost"
            busy={shown.some(isBusy)}
            label={t('tv.detail.markSeasonUnwatched')}
            onSelect={() => mark(shown, false)}
          />
        )}
        <View style={styles.divider} />
        <Text style={text.small}>
          {t('tv.watchManager.seriesProgress', { watched: countOf(items), count: items.length })}
        </Text>
        {countOf(items) < items.length && (
          <TvButton
            stretch
            busy={items.some(isBusy)}
            label={t('tv.watchManager.markSeriesWatched')}
            onSelect={() => mark(items, true)}
          />
        )}
        {countOf(items) > 0 && (
          <TvButton
            stretch
            kind="ghost"
            busy={items.some(isBusy)}
            label={t('tv.watchManager.markSeriesUnwatched')}
            onSelect={() => setClearing(true)}
          />
        )}
        {look === 'trakt' && <Text style={text.caption}>{t('tv.watchManager.changesSync')}</Text>}
      </TVFocusGuideView>
      {isClearing && (
        <ConfirmPanel
          title={t('tv.watchManager.clearSeriesTitle')}
          subject={title}
          body={t('tv.watchManager.clearSeriesBody')}
          confirmLabel={t('tv.detail.markUnwatched')}
          onClose={() => setClearing(false)}
          onConfirm={() => mark(items, false)}
        />
      )}
    </View>
  );
}

/**
 * One shape for both lists, so that a single function can draw them. The id is text: for seasons
 * it is the number as a string, turned back with Number when selected.
 */
type Row = {
  id: string;
  title: string;
  subtitle: string;
  /**
   * Marks the season whose episodes are shown. It is independent of the focus, and a row can have
   * both looks at once.
   */
  isChosen?: boolean;
  /**
   * 'open' draws an empty ring for an episode that can still be marked, 'none' leaves the place
   * blank, as seasons do when they are not complete.
   */
  state: 'none' | 'open' | 'marked' | 'busy';
  look: TraktLook;
};

type RowsProps = {
  rows: readonly Row[];
  startId?: string;
  /**
   * Gets the id alone; the caller finds what belongs to it.
   */
  onSelect: (id: string) => void;
  hasTVPreferredFocus?: boolean;
  testID: string;
};

/**
 * Takes rows and onSelect out of the props and passes the others through to FocusList as they are.
 * Since drawRow lives outside the component, the list gets the same function on every render.
 */
const Rows = ({ rows, onSelect, ...rest }: RowsProps) => (
  <FocusList
    {...rest}
    items={rows}
    lineSize={ROW.height + ROW.gap}
    drawItem={drawRow}
    onItemSelect={({ id }) => onSelect(id)}
    style={styles.list}
  />
);

/**
 * In the style list focused comes after chosen, so on a row that is both, the colour of the focus
 * ring wins over the border of the chosen season.
 */
function drawRow({ title, subtitle, isChosen, state, look }: Row, focused: boolean) {
  // False without focus, which React Native skips in a style list. It stands last there, so it
  // also covers the colour of a chosen title.
  const ink = focused && styles.ink;
  return (
    <View style={[styles.row, isChosen && styles.chosen, focused && styles.focused]}>
      <View style={styles.names}>
        <Text numberOfLines={1} style={[text.strong, isChosen && styles.chosenText, ink]}>
          {title}
        </Text>
        <Text numberOfLines={1} style={[text.caption, ink]}>
          {subtitle}
        </Text>
      </View>
      {state === 'busy' && <ActivityIndicator size="small" color={theme.colors.accent} />}
      {state === 'marked' && (
        <WatchedMark look={look} size={22} color={focused ? theme.colors.focusInk : undefined} />
      )}
      {state === 'open' && <View style={styles.ring} />}
    </View>
  );
}

const { colors, radius } = theme;

/**
 * Rows carry a transparent border of 1 from the start, so that being chosen or focused changes its
 * colour and not the layout.
 */
const styles = StyleSheet.create({
  columns: { flex: 1, flexDirection: 'row', gap: theme.spacing.md },
  seasons: { width: 230 },
  episodes: { flex: 1 },
  actions: { width: 250, gap: theme.spacing.sm },
  heading: { ...text.kicker, height: 24 },
  list: { flex: 1 },
  row: {
    height: ROW.height,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderColor: 'transparent',
    borderRadius: radius.md,
  },
  names: { flex: 1 },
  chosen: { borderColor: TRAKT_PURPLE },
  chosenText: { color: '#C98BE4' },
  focused: { borderColor: colors.focusRing, backgroundColor: colors.focusRing },
  ink: { color: colors.focusInk },
  ring: {
    width: 20,
    height: 20,
    borderWidth: 1,
    borderColor: colors.textSecondary,
    borderRadius: radius.pill,
  },
  divider: { height: StyleSheet.hairlineWidth, marginVertical: 6, backgroundColor: colors.outline },
});
