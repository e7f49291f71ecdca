/*
 * Shows the titles of one category as a poster grid that loads further pages as it is scrolled.
 * useTitleWall brings the titles fetched so far, and unlockedTitles filters them by the library
 * and by whether adult titles may be seen. The grid calls showMore when it nears its end, and the
 * same function serves as the retry after a failed page. Full-page states for empty, failed and
 * loading appear only while there is no title to show.
 */
import { memo, useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import type { TitleKind } from '@/api/contracts/titles';
import { useAdultVisible } from '@/data/adult';
import { type BrowsedTitle, unlockedTitles } from '@/data/browse/titleLists';
import { useTitleWall } from '@/data/browse/titlePages';
import { listedCard } from '@/data/cards';
import { titleItem } from '@/data/itemPage';
import { usePhoneLibrary } from '@/data/phoneLists';
import { openCard } from '@/phone/shell/openCard';
import { EmptyState, FailedState, LoadingState } from '@/phone/ui/EmptyState';
import { MediaCard } from '@/phone/ui/MediaRail';
import { MoreState } from '@/phone/ui/MoreState';
import { PageHeader } from '@/phone/ui/PageHeader';
import { PosterGrid } from '@/phone/ui/PosterGrid';
import { colors } from '@/phone/ui/theme';

type CategoryPageProps = { playlistId: string; kind: TitleKind; categoryId: string; categoryName: string };

/** All films or series of a category. */
export function CategoryPage({ playlistId, kind, categoryId, categoryName }: CategoryPageProps) {
  const { t } = useTranslation();
  // The name all is for the titles before the adult filter. Only the filtered ones below may be
  // drawn or counted.
  const { titles: all, query } = useTitleWall({ playlistId, kind, categoryId });
  const { hasNextPage, isFetching, isFetchNextPageError, error, refetch } = query;
  const library = usePhoneLibrary();
  const showsAdult = useAdultVisible();
  // Undefined stays undefined until the first answer. The page needs that to tell "nothing yet"
  // from an empty list.
  const titles = useMemo(() => all && unlockedTitles(all, library, showsAdult), [all, library, showsAdult]);
  // The grid may ask repeatedly while near its end. The guard keeps a second request from starting
  // during a fetch, and stops after the last page.
  const showMore = () => {
    if (hasNextPage && !isFetching) void query.fetchNextPage();
  };
  // Titles come first, so a failed later page adds a retry below the grid and doesn't replace it.
  // The empty state waits until fetching has ended, since a running fetch may still bring titles.
  // An error takes the whole page only if there is no list at all, and a retry shows the loading
  // state again.
  return (
    <View style={styles.page}>
      <PageHeader title={categoryName} />
      {titles && titles.length > 0 ? (
        <>
          <PosterGrid items={titles} drawCard={DRAW[kind]} onNeedMore={showMore} label={categoryName} />
          {isFetchNextPageError && !isFetching && <MoreState error={error} onRetry={showMore} />}
        </>
      ) : titles && !isFetching ? (
        <EmptyState title={categoryName} body={t('m.category.empty')} />
      ) : error && !isFetching ? (
        <FailedState title={categoryName} error={error} onRetry={refetch} />
      ) : (
        <LoadingState label={t('common.loading')} />
      )}
    </View>
  );
}

/**
 * The grid passes only title and width to its draw function, so the kind is bound in beforehand.
 */
const drawWith = (kind: TitleKind) => (title: BrowsedTitle, width: number) => (
  <TitleCard kind={kind} title={title} width={width} />
);

/**
 * Made once for each kind, so PosterGrid gets the same function on each render. An inline one
 * would be new each time.
 */
const DRAW = { movie: drawWith('movie'), series: drawWith('series') };

type TitleCardProps = { kind: TitleKind; title: BrowsedTitle; width: number };

/**
 * Card and item are derived from the title in here, so a card whose title object and width stay
 * the same skips that work when the grid is drawn again.
 */
const TitleCard = memo(function TitleCard({ kind, title, width }: TitleCardProps) {
  return (
    <MediaCard card={listedCard(title)} width={width} onPress={() => openCard(titleItem(kind, title))} />
  );
});

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: colors.bg } });
