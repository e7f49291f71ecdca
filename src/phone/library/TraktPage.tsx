/*
 * Shows the Trakt watchlist as a grid of posters, or the state that explains why there is none. A
 * hook supplies the items and their query, and the page picks one of four views from these. Cards
 * are drawn by a function outside the component, and a title that can't be played gets a dark band
 * across the foot of its poster.
 */
import { memo } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { TraktWatchlistItemDto } from '@/api/contracts/integrations';
import { useAdultListed } from '@/data/adult';
import { traktItem, useTraktList } from '@/data/library/traktList';
import { usePhoneLibrary } from '@/data/phoneLists';
import { TraktLogo } from '@/drawings/traktMarks';
import { openCard } from '@/phone/shell/openCard';
import { Refreshable } from '@/phone/shell/Refreshable';
import { useRootNav } from '@/phone/shell/routes';
import { EmptyState, LoadingState } from '@/phone/ui/EmptyState';
import { PageHeader } from '@/phone/ui/PageHeader';
import { PosterCard } from '@/phone/ui/PosterCard';
import { PosterGrid } from '@/phone/ui/PosterGrid';
import { colors, mradius, space, text } from '@/phone/ui/theme';
import { NoEntries } from './NoEntries';

/** The user's watchlist at Trakt, as the service has copied it. */
export function TraktPage() {
  const { t } = useTranslation();
  const { push } = useRootNav();
  const { items, query } = useTraktList(usePhoneLibrary(), useAdultListed());
  const { data } = query;
  const title = t('watchlist.trakt');
  // The order of these cases matters. Items win over everything, so a failed refresh doesn't take
  // the grid away. A connected account without a snapshot is still being copied and shows as
  // loading. Connected with a snapshot but no items, a first load or an error goes to NoEntries.
  // What remains is an account that isn't connected, which gets a button to the connection
  // settings. The grid's refresh asks for throwOnError because refetch otherwise resolves even
  // when it fails.
  return (
    <View style={styles.page}>
      <PageHeader title={title} right={<TraktLogo size={25} />} />
      {items.length > 0 ? (
        <Refreshable refresh={() => query.refetch({ throwOnError: true })}>
          <PosterGrid items={items} drawCard={drawCard} titleLines={TITLE_LINES} label={title} />
        </Refreshable>
      ) : data?.connected && !data.snapshotAt ? (
        <LoadingState label={t('watchlist.syncingTrakt')} />
      ) : data?.connected || query.isLoading || query.error ? (
        <NoEntries
          of={{ ...query, isPending: query.isLoading }}
          icon={<TraktLogo size={42} />}
          title={title}
          empty={t('watchlist.emptyTrakt')}
        />
      ) : (
        <EmptyState
          icon={<TraktLogo size={42} />}
          title={t('watchlist.connectTrakt')}
          body={t('watchlist.connectTraktHint')}
          action={{ label: t('watchlist.connectTrakt'), onPress: () => push('SettingsConnections') }}
        />
      )}
    </View>
  );
}

/**
 * Stands outside the page so that it stays the same function from one render to the next.
 */
const drawCard = (item: TraktWatchlistItemDto, width: number) => <TraktCard item={item} width={width} />;

const TraktCard = memo(function TraktCard({ item, width }: { item: TraktWatchlistItemDto; width: number }) {
  const { t } = useTranslation();
  const { kind, title, year, playable, card } = item;
  // May come back empty; a press on the card then does nothing.
  const opened = traktItem(item);
  // The band is placed from the top, for a poster half as high again as it is wide: at width 120
  // the poster ends at 180, so the band starts at 180 - 34 = 146. It lets touches through, so the
  // card beneath it can still be pressed.
  return (
    <View>
      <PosterCard
        width={width}
        title={title}
        titleLines={TITLE_LINES}
        subtitle={year ? `${year}` : null}
        posterUrl={card && 'posterUrl' in card.data ? card.data.posterUrl : null}
        badge={t(`watchlist.kind_${kind}`)}
        onPress={() => opened && openCard(opened)}
      />
      {!playable && (
        <View style={[styles.band, { top: 1.5 * width - BAND_HEIGHT }]}>
          <Text numberOfLines={2} style={styles.bandText}>
            {t('watchlist.unavailable')}
          </Text>
        </View>
      )}
    </View>
  );
});

/**
 * Given to both the grid and the card, so that they reckon with the same number of title lines.
 */
const TITLE_LINES = 2;
/**
 * Used for the band's height and its offset; the two must match for it to end at the poster's
 * lower edge.
 */
const BAND_HEIGHT = 34;

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.bg },
  band: {
    position: 'absolute',
    right: 0,
    left: 0,
    height: BAND_HEIGHT,
    justifyContent: 'center',
    paddingHorizontal: space.xs,
    borderBottomLeftRadius: mradius.md,
    borderBottomRightRadius: mradius.md,
    backgroundColor: 'rgba(0,0,0,0.85)',
    pointerEvents: 'none',
  },
  bandText: { ...text.caption, color: colors.textPrimary, textAlign: 'center' },
});
