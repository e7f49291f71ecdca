/*
 * Draws the browse page for films or series: a billboard about one title, a grid of titles, and a
 * category panel that slides in beside the rail. The open list and the focused title live in the
 * `useBrowsing` store, from which the billboard and the heading read them for themselves. Focusing
 * a category previews its list, while picking one goes through the lock, opens the list and shuts
 * the panel. `useOpenList` stands between the store and the page, so that a withheld list is
 * replaced before it is drawn.
 */
import { useCallback, useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import type { TitleKind } from '@/api/contracts/titles';
import { pastTheLock } from '@/data/adultLock';
import { ALL, type BrowsedTitle, CONTINUE, firstList, type TitleCategory } from '@/data/browse/titleLists';
import { useTitleLibrary } from '@/data/browse/useTitleLibrary';
import { useCatalogStore } from '@/data/catalog/catalogStore';
import { titlePage } from '@/data/itemPage';
import { keptIndex } from '@/native/list/listFocus';
import { transition } from '@/native/motion';
import { registerBackHandler } from '@/tv/shell/backKeys';
import { NoLibrary } from '@/tv/shell/NoLibrary';
import { openItemPage, useCanvasActive, useTvShell } from '@/tv/shell/shell';
import { SectionHeader } from '@/tv/ui/SectionHeader';
import { StateMessage } from '@/tv/ui/StateMessage';
import { tvMetrics } from '@/tv/ui/theme';
import { useBeginningKnown } from '@/tv/ui/useBeginningKnown';
import { usePreview } from '@/tv/ui/usePreview';
import { BesideRail } from './BesideRail';
import { BrowseBillboard } from './BrowseBillboard';
import { openList, useBrowsing } from './browsing';
import { CategoryPanel, useListName } from './CategoryPanel';
import { TitleGrid } from './TitleGrid';

const PAGES = {
  movie: { route: 'movies', title: 'movies.title', empty: 'movies.empty' },
  series: { route: 'series', title: 'series.title', empty: 'series.placeholder' },
} as const;

export const TvMovies = () => <TvBrowse kind="movie" />;
export const TvSeries = () => <TvBrowse kind="series" />;

function TvBrowse({ kind }: { kind: TitleKind }) {
  const { t } = useTranslation();
  const isEmpty = useCatalogStore(({ movies, series }) => (kind === 'movie' ? movies : series).length === 0);
  const isKnown = useBeginningKnown();
  const { title, empty } = PAGES[kind];
  if (isEmpty) return <NoLibrary title={t(title)} body={t(empty)} />;
  // Nothing of `BrowsePage`, its choice of a first list included, runs until `isKnown` holds.
  return isKnown ? <BrowsePage kind={kind} /> : <StateMessage loading message={t('common.loading')} />;
}

/** The categories slide over the titles, and away when one is entered. */
function BrowsePage({ kind }: { kind: TitleKind }) {
  const { route } = PAGES[kind];
  const { lists, categories, isWithheld } = useTitleLibrary(kind);
  const listId = useOpenList(kind, categories, isWithheld);
  // A list id without an entry gives no titles rather than an error.
  const titles = lists.get(listId) ?? NONE;
  const isShown = useTvShell((state) => state.route === route);
  // The hook stands first in the `||` so that it runs on every render. Behind `!isShown` it would
  // be skipped at times, which breaks React's order of hooks.
  const isCovered = !useCanvasActive() || !isShown;

  // Every visit begins in the categories.
  const visit = useTvShell(({ visits }) => visits);
  // Holds the number of the visit in which the titles were entered, not a flag. Entered in visit
  // 3, the panel stays shut while `visit` is 3 and is open again once it is 4, without an effect
  // to reset it. `null` equals no visit, so it means open.
  const [enteredIn, setEnteredIn] = useState<number | null>(null);
  const isPanelOpen = enteredIn !== visit;
  const openPanel = useCallback(() => setEnteredIn(null), []);
  // Back is claimed only while the panel is shut, and then opens it. With the panel open nothing
  // is registered here, so the key is left to others.
  useEffect(() => {
    if (isPanelOpen) return;
    return registerBackHandler(route, () => {
      openPanel();
      return true;
    });
  }, [isPanelOpen, route, openPanel]);

  const preview = usePreview((id) => openList(kind, id));
  useEffect(() => {
    if (isCovered || !isPanelOpen) preview.drop();
  }, [isCovered, isPanelOpen, preview]);
  // A locked category passes `null`, so its titles are not previewed behind the panel. Its list
  // opens only through `enter`.
  const focusCategory = useCallback(
    ({ id, isLocked }: TitleCategory) => preview.focus(isLocked ? null : id),
    [preview],
  );
  const enter = useCallback(
    ({ id, isLocked }: TitleCategory) => {
      // Dropped before the lock is asked for, so that an earlier preview does not change the list
      // while the user is answering.
      preview.drop();
      pastTheLock(isLocked, () => {
        openList(kind, id);
        // Read from the store at this moment, because the callback may run long after the render
        // that made it, and that render's `visit` could be out of date by then.
        setEnteredIn(useTvShell.getState().visits);
      });
    },
    [kind, preview],
  );
  const openTitle = useCallback((title: BrowsedTitle) => openItemPage(titlePage(kind, title)), [kind]);

  // An empty list leaves the billboard with all titles to draw from, while the grid and the
  // heading still get the empty one. The grid is keyed by the list, so another list mounts a new
  // grid instead of handing the old one's state on.
  return (
    <BesideRail isActive={!isCovered}>
      <View style={[styles.content, isPanelOpen && styles.besidePanel]}>
        <Spotlight kind={kind} titles={titles.length > 0 ? titles : (lists.get(ALL) ?? NONE)} />
        {/* A pointer enters the titles by the one that it clicks. */}
        <View style={styles.sheet} onPointerDown={() => setEnteredIn(visit)}>
          <Heading
            kind={kind}
            isBesidePanel={isPanelOpen}
            open={categories.find(({ id }) => id === listId)}
            titles={titles}
          />
          <TitleGrid
            key={listId}
            kind={kind}
            titles={titles}
            isEntered={!isPanelOpen}
            covered={isCovered}
            onOpen={openTitle}
            onLeave={openPanel}
          />
        </View>
      </View>
      <View style={[styles.panel, !isPanelOpen && styles.closedPanel]}>
        <CategoryPanel
          categories={categories}
          openId={listId}
          isOpen={isPanelOpen}
          covered={isCovered}
          onFocus={focusCategory}
          onPick={enter}
        />
      </View>
    </BesideRail>
  );
}

/**
 * One shared array, so that a missing list is the same reference on every render and does not look
 * like a change of titles.
 */
const NONE: readonly BrowsedTitle[] = [];

/** The list that shows: never one that has been locked or hidden since. */
function useOpenList(
  kind: TitleKind,
  categories: readonly TitleCategory[],
  isWithheld: (id: string) => boolean,
) {
  const listId = useBrowsing((state) => state[kind].listId);
  const [isNew, setNew] = useState(true);
  // `CONTINUE` is the store's starting value as well as a list of its own. Only while this mount
  // is new does it count as "nothing chosen yet" and give way to the first list.
  const isFirstVisit = isNew && listId === CONTINUE;
  const shownId = isFirstVisit ? firstList(categories) : isWithheld(listId) ? ALL : listId;
  // Writes the id that is really shown back to the store. If the stored list has become withheld,
  // `ALL` is shown in this very render and stored after it. When the id is already the stored one,
  // `openList` returns at once and the focus stays.
  useEffect(() => {
    setNew(false);
    openList(kind, shownId);
  }, [kind, shownId]);
  return shownId;
}

type ShownTitles = { kind: TitleKind; titles: readonly BrowsedTitle[] };

/**
 * The stored focus is looked up in the titles passed in, so the index fits that array and not the
 * one in which the focus was set.
 */
function useFocusedIndex({ kind, titles }: ShownTitles) {
  const focus = useBrowsing((state) => state[kind].focus);
  return keptIndex(titles, focus);
}

function Spotlight(props: ShownTitles) {
  // Without titles the lookup gives `undefined`, and no billboard is drawn.
  const title = props.titles[useFocusedIndex(props)];
  return title && <BrowseBillboard kind={props.kind} title={title} />;
}

type HeadingProps = ShownTitles & { open: TitleCategory | undefined; isBesidePanel: boolean };

/** The category's name; all titles, and a category that the playlist no longer has, go by the page's own. */
function Heading({ open, isBesidePanel, ...shown }: HeadingProps) {
  const { t } = useTranslation();
  const listName = useListName();
  // Counted from 1 for display: index 0 of 240 titles shows as 1 of 240. For an empty list the
  // position is left out below.
  const current = useFocusedIndex(shown) + 1;
  const title = open && open.id !== ALL ? listName(open.id, open.name) : t(PAGES[shown.kind].title);
  const total = shown.titles.length;
  return (
    <View style={[styles.heading, isBesidePanel && styles.shortHeading]} testID="titles-heading">
      <SectionHeader
        title={title}
        count={total > 0 ? t('tv.grid.position', { current, total }) : undefined}
      />
    </View>
  );
}

/**
 * The content moves right by this much when the panel opens. The closing panel has to move
 * further, by the collapsed rail's width as well: it starts beside the rail, and 290 alone would
 * leave it underneath.
 */
const PANEL_WIDTH = 290;
/**
 * Shared by the content and the panel, so that both move at the same pace.
 */
const SLIDE = transition('transform', 220, 'ease-in-out');

const styles = StyleSheet.create({
  content: { ...StyleSheet.absoluteFill, ...SLIDE },
  besidePanel: { transform: [{ translateX: PANEL_WIDTH }] },
  sheet: { position: 'absolute', left: 0, right: 0, bottom: tvMetrics.overscanY },
  heading: { marginLeft: tvMetrics.contentLeft, marginRight: tvMetrics.overscanX },
  /** What the panel pushes out of the screen. */
  shortHeading: { marginRight: tvMetrics.overscanX + PANEL_WIDTH },
  panel: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    left: tvMetrics.navCollapsedWidth,
    width: PANEL_WIDTH,
    backgroundColor: '#0B0B0D',
    ...SLIDE,
  },
  closedPanel: { transform: [{ translateX: -PANEL_WIDTH - tvMetrics.navCollapsedWidth }] },
});
