/*
 * Shows all titles of one kind that the user has begun or saved, as a grid. The source picks one
 * of two hooks, which both give ready cards with the item that each opens, and the query behind
 * them for the other states. It also picks the texts and the card shape, so the two lists share
 * everything else.
 */
import { memo } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import type { TitleKind } from '@/api/contracts/titles';
import { usePhoneLibrary } from '@/data/phoneLists';
import { openCard } from '@/phone/shell/openCard';
import { EmptyState, FailedState, LoadingState } from '@/phone/ui/EmptyState';
import { MediaCard } from '@/phone/ui/MediaRail';
import { PageHeader } from '@/phone/ui/PageHeader';
import { PosterGrid } from '@/phone/ui/PosterGrid';
import { colors } from '@/phone/ui/theme';
import { type OwnTitle, useBegun, useSaved } from './useOwnTitles';

type OwnTitlesPageProps = { source: 'continue' | 'favorites'; kind: TitleKind };

/**
 * Begun titles use landscape cards and saved ones posters, the same shapes for which the browse
 * page reserves its rail heights.
 */
const SOURCES = {
  continue: { title: 'home.shelf_continue', empty: 'm.live.historyEmpty', variant: 'landscape' },
  favorites: { title: 'home.shelf_my_list', empty: 'watchlist.emptyFavorites', variant: 'poster' },
} as const;

/** All films or series that the user has begun or saved. */
export function OwnTitlesPage({ source, kind }: OwnTitlesPageProps) {
  const { t } = useTranslation();
  const library = usePhoneLibrary();
  // Both hooks run whatever the source is, because React needs the same hooks in the same order on
  // each render. The unused result is dropped.
  const begun = useBegun(kind, library);
  const saved = useSaved(kind, library);
  const { titles, query } = source === 'continue' ? begun : saved;
  const { title, empty, variant } = SOURCES[source];
  // Titles at hand are shown even if a later fetch fails. Data without titles of this kind is an
  // empty list, not an error; the failure page is left for a query that has no data and isn't
  // trying again.
  return (
    <View style={styles.page}>
      <PageHeader title={t(title)} />
      {titles.length > 0 ? (
        <PosterGrid items={titles} drawCard={drawCard} variant={variant} label={t(title)} />
      ) : query.data ? (
        <EmptyState title={t(title)} body={t(empty)} />
      ) : query.isError && !query.isFetching ? (
        <FailedState title={t(title)} error={query.error} onRetry={query.refetch} />
      ) : (
        <LoadingState label={t('common.loading')} />
      )}
    </View>
  );
}

/**
 * Needs nothing from the page, since each title carries its card and item. It can therefore stand
 * outside and stay the same function for the grid.
 */
const drawCard = (title: OwnTitle, width: number) => <OwnCard title={title} width={width} />;

/**
 * Redrawn only for a new title object or width.
 */
const OwnCard = memo(function OwnCard({ title, width }: { title: OwnTitle; width: number }) {
  return <MediaCard card={title.card} width={width} onPress={() => openCard(title.item)} />;
});

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: colors.bg } });
