/*
 * Lets the user mark one episode, a season or the whole series as watched or not. `useSeriesMarks`
 * holds the marks, the chosen season and what is being written; this code draws them and passes
 * each write to `attempt`. Everything above the rows is the head of the list, so it scrolls with
 * them. Until there is a season to show, a loading, failed or empty state stands in its place.
 */
import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useSteady } from '@/app/useSteady';
import type { TraktLook } from '@/data/links/traktLook';
import type { SeriesCopy } from '@/data/titles/progress';
import { type MarkableEpisode, useSeriesMarks } from '@/data/titles/useSeriesMarks';
import { LongText } from '@/native/LongText';
import { ScrollList } from '@/native/list/ScrollList';
import { ConfirmDialog } from '@/phone/ui/ConfirmDialog';
import { FailedState, LoadingState } from '@/phone/ui/EmptyState';
import { space, text } from '@/phone/ui/theme';
import { ActionButton } from './ActionButton';
import { MARK_ROW_HEIGHT, MarkRow } from './MarkRow';
import { SeasonChips } from './SeasonChips';
import { WatchedMark } from './WatchedMark';

type SeriesWatchStateProps = {
  title: string;
  copy: SeriesCopy;
  look: TraktLook;
  /**
   * Gets the promise of every write made here. Nothing in this component waits for it or catches
   * its failure, so the caller has to.
   */
  attempt: (write: Promise<void>) => void;
  /** Scrolls along above all of it. */
  head: ReactNode;
};

/** Marks single episodes, a season or all of them. */
export function SeriesWatchState({ title, copy, look, attempt, head }: SeriesWatchStateProps) {
  const { t } = useTranslation();
  const { bottom } = useSafeAreaInsets();
  const marks = useSeriesMarks(copy);
  // `items` are the episodes of the whole series, and `season` is undefined when there is none to
  // choose.
  const { query, items, seasons, season, isMarked, isBusy } = marks;
  // Only clearing the whole series asks first. Clearing a season, or marking anything watched,
  // writes at once.
  const [isClearing, setClearing] = useState(false);
  // Each memoised `MarkRow` gets this, so it has to stay the same function between renders. It
  // stands above the early return because hooks must run in the same order every time.
  const toggle = useSteady((item: MarkableEpisode) => attempt(marks.toggle(item)));
  // Loading is looked at first, then failure, and only what is left counts as having no episodes.
  // `head` is drawn in each case, so it doesn't vanish while waiting. Below this block `season` is
  // a number.
  if (season === undefined || marks.isLoading) {
    return (
      <>
        {head}
        {marks.isLoading ? (
          <LoadingState label={t('common.loading')} />
        ) : query.isError ? (
          <FailedState title={t('tv.detail.loadError')} error={query.error} onRetry={query.refetch} />
        ) : (
          <Text style={styles.empty}>{t('tv.detail.noEpisodes')}</Text>
        )}
      </>
    );
  }

  // Counts the marked ones of any list, so the series, the season and both pairs of buttons share
  // one rule.
  const countOf = (some: typeof items) => some.filter(isMarked).length;
  // The rows, the season's count and its buttons all use this one list, so what a button marks is
  // what stands below it.
  const shown = marks.inSeason(season);
  // Passes on the full list, including episodes that are already in the wanted state.
  const markAll = (some: typeof items, watched: boolean) => attempt(marks.markAll(some, watched));
  return (
    <>
      <ScrollList
        items={shown}
        sizeOf={rowHeight}
        drawItem={(item) => (
          <MarkRow
            item={item}
            isMarked={isMarked(item)}
            isBusy={isBusy(item)}
            look={look}
            onToggle={toggle}
          />
        )}
        inset={bottom}
        head={
          <>
            {head}
            <View style={styles.series}>
              <View style={styles.names}>
                <LongText lines={2} style={text.title}>
                  {title}
                </LongText>
                <Text style={text.small}>
                  {t('tv.watchManager.seriesProgress', { watched: countOf(items), count: items.length })}
                </Text>
              </View>
              {countOf(items) === items.length && <WatchedMark look={look} size={28} />}
            </View>
            <MarkButtons
              some={items}
              countOf={countOf}
              isBusy={isBusy}
              labels={['tv.watchManager.markSeriesWatched', 'tv.watchManager.markSeriesUnwatched']}
              onMark={(watched) => (watched ? markAll(items, true) : setClearing(true))}
            />
            <View style={styles.season}>
              <Text role="heading" style={text.section}>
                {t('tv.watchManager.seasons')}
              </Text>
              <Text style={text.small}>
                {t('tv.detail.seasonWatchedProgress', { watched: countOf(shown), count: shown.length })}
              </Text>
            </View>
            <SeasonChips
              seasons={seasons}
              season={season}
              isComplete={(number) => marks.inSeason(number).every(isMarked)}
              look={look}
              onChoose={marks.choose}
            />
            <MarkButtons
              some={shown}
              countOf={countOf}
              isBusy={isBusy}
              labels={['tv.detail.markSeasonWatched', 'tv.detail.markSeasonUnwatched']}
              onMark={(watched) => markAll(shown, watched)}
            />
          </>
        }
        label={t('tv.detail.episodes')}
      />
      <ConfirmDialog
        isOpen={isClearing}
        title={t('tv.watchManager.clearSeriesTitle')}
        body={t('tv.watchManager.clearSeriesBody')}
        confirmLabel={t('tv.detail.markUnwatched')}
        onClose={() => setClearing(false)}
        onConfirm={() => markAll(items, false)}
      />
    </>
  );
}

/**
 * Outside the component, so the list gets the same function at every render. It must agree with
 * the height in the style of `MarkRow`.
 */
const rowHeight = () => MARK_ROW_HEIGHT;

/**
 * Serves both the series and the season; only the episodes, labels and action differ.
 */
type MarkButtonsProps = {
  some: MarkableEpisode[];
  countOf: (some: MarkableEpisode[]) => number;
  isBusy: (item: MarkableEpisode) => boolean;
  /**
   * The order matters: the buttons are drawn from `[true, false]` and take their label by index.
   */
  labels: readonly [watched: string, unwatched: string];
  onMark: (watched: boolean) => void;
};

/** All at once. Both keep their places, so that a second tap never hits the other one. */
function MarkButtons({ some, countOf, isBusy, labels, onMark }: MarkButtonsProps) {
  const { t } = useTranslation();
  // A button is disabled when it would change nothing. With 4 of 10 watched both work, with 10
  // only the second, with 0 only the first, and an empty list disables both.
  const count = countOf(some);
  // One episode being written blocks both buttons. As only `some` is looked at, a write in season
  // 2 blocks the buttons of the series but not those of season 1.
  const isWriting = some.some(isBusy);
  return (
    <View style={styles.buttons}>
      {[true, false].map((watched, i) => (
        <ActionButton
          key={labels[i]}
          label={t(labels[i]!)}
          isDisabled={isWriting || count === (watched ? some.length : 0)}
          onPress={() => onMark(watched)}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  empty: { ...text.small, padding: space.lg, textAlign: 'center' },
  series: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.md,
    marginTop: space.lg,
    marginHorizontal: space.md,
  },
  names: { flex: 1, gap: 4 },
  buttons: {
    flexDirection: 'row',
    gap: space.sm,
    maxWidth: 520,
    marginVertical: space.sm,
    marginHorizontal: space.md,
  },
  season: {
    flexDirection: 'row',
    alignItems: 'baseline',
    justifyContent: 'space-between',
    marginTop: space.md,
    marginHorizontal: space.md,
  },
});
