/*
 * Shows the titles of a list as a grid of posters, or a notice if there are none. Each move of the
 * focus goes to the running detector and to `focusTitle`; selecting opens a title, and leaving to
 * the left hands control back to the parent. Shortly after a list arrives, the images of its first
 * titles are fetched ahead.
 */
import { memo, useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text } from 'react-native';
import type { TitleKind } from '@/api/contracts/titles';
import type { BrowsedTitle } from '@/data/browse/titleLists';
import { warmCardImages } from '@/data/images/imageWarming';
import { FocusView } from '@/native/focus/FocusView';
import { FocusList } from '@/native/list/FocusList';
import { posterColumns, text, theme, tvMetrics } from '@/tv/ui/theme';
import { focusTitle } from './browsing';
import { RunningPast, TitleCard } from './TitleCard';
import { useRunningPast } from './useRunningPast';

const WARMED = 28;
const WARM_DELAY_MS = 180;

type TitleGridProps = {
  kind: TitleKind;
  /**
   * Should stay the same array while nothing changes: a new one redraws the grid and starts the
   * warming again.
   */
  titles: readonly BrowsedTitle[];
  /** It has the focus, unless something lies over the page. */
  isEntered: boolean;
  covered: boolean;
  onOpen: (title: BrowsedTitle) => void;
  onLeave: () => void;
};

export const TitleGrid = memo(function TitleGrid(props: TitleGridProps) {
  const { kind, titles, isEntered, covered, onOpen, onLeave } = props;
  const [isRunning, noteMove] = useRunningPast();
  // Another list cancels the pending timer, so running through the categories fetches images only
  // for a list that stays for 180 ms. A list of 10 titles warms 10 images, one of 500 only the
  // first 28.
  useEffect(() => {
    const warm = () => warmCardImages(titles.slice(0, WARMED).map(({ posterUrl }) => posterUrl));
    const timer = setTimeout(warm, WARM_DELAY_MS);
    return () => clearTimeout(timer);
  }, [titles]);
  // Stands after the hooks, which must run in the same order on every render, whether the list is
  // empty or not.
  if (titles.length === 0) return <NothingHere isEntered={isEntered} covered={covered} onLeave={onLeave} />;
  return (
    <RunningPast value={isRunning}>
      <FocusList
        items={titles}
        columns={posterColumns}
        lineSize={LINE}
        drawItem={drawTitle}
        covered={covered || !isEntered}
        hasTVPreferredFocus={isEntered}
        onItemFocus={({ id, index }) => {
          // The detector learns of moves only through this call; what it finds reaches the cards
          // through the context.
          noteMove();
          focusTitle(kind, { id, index });
        }}
        onItemSelect={({ index }) => onOpen(titles[index]!)}
        onExitLeft={onLeave}
        style={styles.grid}
        testID="titles"
      />
    </RunningPast>
  );
});

/**
 * A constant function, so that a redraw of the grid doesn't hand the list a new `drawItem`.
 */
const drawTitle = (title: BrowsedTitle, focused: boolean) => <TitleCard title={title} focused={focused} />;

type NothingHereProps = Pick<TitleGridProps, 'isEntered' | 'covered' | 'onLeave'>;

/** Takes the focus like a title would, so that Left leads back to the categories from here as well. */
function NothingHere({ isEntered, covered, onLeave }: NothingHereProps) {
  const { t } = useTranslation();
  // Follows the same conditions as the list: it asks for the focus once entered, but can't take it
  // while something covers the page.
  return (
    <FocusView
      focusable={isEntered && !covered}
      hasTVPreferredFocus={isEntered}
      onMove={(direction) => {
        if (direction === 'left') onLeave();
        return true;
      }}
      style={styles.nothing}
    >
      <Text style={[styles.notice, isEntered && styles.focusedNotice]}>{t('tv.grid.noItems')}</Text>
    </FocusView>
  );
}

const { poster } = tvMetrics;
/**
 * The width of a poster with its gap; the grid is exactly `posterColumns` of these wide.
 */
const CELL = poster.width + poster.gap;
/** One line shows, in which a focused card has room to grow. */
const LINE = 197;

/**
 * A card centred in its cell begins half a gap in, and its art a ring's width further. With a gap
 * of 20 and a ring of 3, say, that makes (20 + 6) / 2 = 13, by which the grid moves left to bring
 * the art itself to `contentLeft`.
 */
const styles = StyleSheet.create({
  grid: {
    width: posterColumns * CELL,
    height: LINE,
    // The first poster stands below the first letter of the heading.
    marginLeft: tvMetrics.contentLeft - (poster.gap + 2 * theme.focus.ringWidth) / 2,
  },
  nothing: { marginLeft: tvMetrics.contentLeft, height: LINE },
  notice: { ...text.body, marginTop: theme.spacing.md, color: theme.colors.textSecondary },
  focusedNotice: { color: theme.colors.textPrimary },
});
