/*
 * Draws the movie and series tabs as a tall list of rails: the user's own titles first, then one
 * rail for each category. BrowsePage waits for a playlist and for the user's follows and history,
 * then mounts Rails, which gets its rows from useBrowseRows. Rails shares kind, library, adult
 * visibility and the current reach through the Browsing context. When the list comes to rest it
 * reports its range, the reach moves, and the category rails within it ask for their titles. Row
 * heights are computed from the row alone, so the list can place rows before their content is
 * there.
 */
import { memo, use, useCallback, useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import type { TitleKind } from '@/api/contracts/titles';
import { useAdultVisible } from '@/data/adult';
import { renewTitleRails } from '@/data/browse/titlePages';
import { useFollowsQuery } from '@/data/follows';
import { useHistoryQuery } from '@/data/home/continueWatching';
import { usePhoneLibrary, usePhoneList } from '@/data/phoneLists';
import { ScrollList } from '@/native/list/ScrollList';
import { NoList } from '@/phone/shell/NoList';
import { openCard } from '@/phone/shell/openCard';
import { PlaylistChip } from '@/phone/shell/PlaylistChip';
import { Refreshable } from '@/phone/shell/Refreshable';
import { useRootNav } from '@/phone/shell/routes';
import { EmptyState, LoadingState } from '@/phone/ui/EmptyState';
import { CARD_WIDTHS, MediaRail } from '@/phone/ui/MediaRail';
import { cardHeight } from '@/phone/ui/PosterCard';
import { ScreenHeader } from '@/phone/ui/ScreenHeader';
import { colors } from '@/phone/ui/theme';
import { type BrowseRow, useBrowseRows } from './browseRows';
import { Browsing, CategoryRail, LockedRail } from './CategoryRail';
import type { OwnTitle } from './useOwnTitles';

/**
 * Translation keys by kind. The title also labels the list for accessibility in Rails.
 */
const PAGES = {
  movie: { title: 'movies.title', empty: 'movies.empty' },
  series: { title: 'series.title', empty: 'series.placeholder' },
} as const;

export const MoviesTab = () => <BrowsePage kind="movie" />;
export const SeriesTab = () => <BrowsePage kind="series" />;

/** The films or series of a playlist by category. */
function BrowsePage({ kind }: { kind: TitleKind }) {
  const { t } = useTranslation();
  const { navigate } = useRootNav();
  const library = usePhoneLibrary();
  // What is the user's own stands above all else, and mustn't push it down later.
  const isKnown = [useFollowsQuery(), useHistoryQuery()].every(({ isFetched }) => isFetched);
  // isFetched also turns true after a failed attempt, so an error in follows or history doesn't
  // hold the page in its loading state.
  const { title, empty } = PAGES[kind];
  // The key gives each playlist its own Rails. Switching playlists remounts it, which sets the
  // reach back to the first screen and drops the old list along with its state.
  return (
    <View style={styles.page}>
      <ScreenHeader title={t(title)} right={<PlaylistChip />} onSearch={() => navigate('Search')} />
      {!library.playlistId ? (
        <NoList title={t(title)} emptyBody={t(empty)} />
      ) : isKnown ? (
        <Rails key={library.playlistId} kind={kind} />
      ) : (
        <LoadingState label={t('common.loading')} />
      )}
    </View>
  );
}

/** As many as the first screen shows, and one more. */
const FIRST_REACH = { from: 0, to: 5 };

/**
 * Expects a playlist to be chosen, which BrowsePage has checked: the category rails below read
 * library.playlistId without a check of their own.
 */
function Rails({ kind }: { kind: TitleKind }) {
  const { t } = useTranslation();
  const { navigate } = useRootNav();
  const { refetch } = usePhoneList();
  const library = usePhoneLibrary();
  const showsAdult = useAdultVisible();
  const rows = useBrowseRows(kind, library);
  // The upper end isn't included, so the first reach of 0 to 5 covers the rows 0 to 4. Own rails
  // count as rows but ignore the reach, since their titles are already here.
  const [reach, setReach] = useState(FIRST_REACH);
  // A rest reported as 3 and 7 becomes { from: 3, to: 8 }, so the rows 3 to 7 ask. If the range is
  // unchanged the known object is returned, React sees the same state, and the rails reading the
  // context aren't drawn again.
  const askAround = useCallback(
    (from: number, to: number) =>
      setReach((known) => (known.from === from && known.to === to + 1 ? known : { from, to: to + 1 })),
    [],
  );
  // All rails read this object, so a new one on each render would redraw them despite their memo.
  const browsing = useMemo(() => ({ kind, library, showsAdult, reach }), [kind, library, showsAdult, reach]);
  // throwOnError makes a failed refetch reject. The rails are then not renewed, and the failure
  // reaches Refreshable through the promise.
  const refresh = async () => {
    await refetch({ throwOnError: true });
    await renewTitleRails();
  };
  // Without categories there is still one rail for all titles, so no rows means that the playlist
  // has categories, none of them is shown, and nothing is begun or saved. That is why the way out
  // leads to the group settings.
  if (rows.length === 0) {
    return (
      <EmptyState
        title={t('settings.hiddenTitle')}
        body={t('settings.hiddenSub')}
        action={{ label: t('m.empty.cta'), onPress: () => navigate('SettingsGroups') }}
      />
    );
  }
  return (
    <Browsing value={browsing}>
      <Refreshable refresh={refresh}>
        <ScrollList
          items={rows}
          sizeOf={heightOf}
          drawItem={drawRow}
          onRest={askAround}
          label={t(PAGES[kind].title)}
        />
      </Refreshable>
    </Browsing>
  );
}

/** What the name of a rail and the room below it take. */
const AROUND = 68;
/**
 * A locked row is thus 68 + 52 = 120 high. Changes to the box in LockedRail have to fit in this
 * number.
 */
const LOCKED_HEIGHT = 52;

/** A rail keeps its height, whatever comes: 300 of them can be flung past. */
function heightOf(row: BrowseRow): number {
  // The height depends on the kind of row, not on whether its titles are loading, missing or
  // failed. A rail that changed height on arrival would shift all rows below it.
  if ('own' in row) return AROUND + OWN_HEIGHTS[row.source];
  return AROUND + (row.isLocked ? LOCKED_HEIGHT : cardHeight(CARD_WIDTHS.poster));
}

/**
 * Worked out once when the module loads. The keys are the sources of own rows, so a new source
 * needs its height here.
 */
const OWN_HEIGHTS = {
  continue: cardHeight(CARD_WIDTHS.landscape, 'landscape'),
  favorites: cardHeight(CARD_WIDTHS.poster),
};

/**
 * This and heightOf stand outside the component, so the list gets the same functions on each
 * render.
 */
function drawRow(row: BrowseRow) {
  if ('own' in row) return <OwnRail titles={row.own} source={row.source} />;
  // Only rows made from groups can be locked; the row without a category is built with isLocked
  // false, so the name is there.
  if (row.isLocked) return <LockedRail name={row.category!.name} />;
  return <CategoryRail category={row.category} index={row.index} />;
}

type OwnRailProps = { titles: readonly OwnTitle[]; source: 'continue' | 'favorites' };

/**
 * Cards and titles share their order, so the index of a pressed card finds its item. Must be drawn
 * inside Browsing, as it takes kind from there without a null check.
 */
const OwnRail = memo(function OwnRail({ titles, source }: OwnRailProps) {
  const { t } = useTranslation();
  const { navigate } = useRootNav();
  const { kind } = use(Browsing)!;
  return (
    <MediaRail
      title={t(source === 'continue' ? 'home.shelf_continue' : 'home.shelf_my_list')}
      cards={titles.map(({ card }) => card)}
      onOpen={(i) => openCard(titles[i]!.item)}
      onSeeAll={() => navigate('VodRail', { source, kind })}
    />
  );
});

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: colors.bg } });
