/*
 * Builds the home page: a header that stays in place above a scrolling list of rails. Shelves,
 * layout, library and first channels are merged by homeRails, and each resulting rail is drawn by
 * ShelfRail. The channels found on the rails also go to useOnNow. Without data the page shows a
 * failure or a loading state, and without rails a way to the settings.
 */
import { useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import type { HomeRes } from '@/api/contracts/home';
import { useAdultListed } from '@/data/adult';
import { useOnNow } from '@/data/guide/useOnNow';
import { openShelves } from '@/data/home/homeModel';
import { useHomeShelves } from '@/data/home/homeShelves';
import { usePhoneLibrary } from '@/data/phoneLists';
import { usePreferencesQuery } from '@/data/preferences';
import { ScrollList } from '@/native/list/ScrollList';
import { Refreshable } from '@/phone/shell/Refreshable';
import { useRootNav } from '@/phone/shell/routes';
import { EmptyState, FailedState, LoadingState } from '@/phone/ui/EmptyState';
import { colors, space } from '@/phone/ui/theme';
import { HomeHeader } from './HomeHeader';
import { type HomeRail, homeRails } from './homeRails';
import { ShelfRail } from './ShelfRail';
import { useFirstChannels } from './useFirstChannels';

/** What the user is likely to want, one tap away. */
export const HomePage = () => (
  <View style={styles.page}>
    <HomeHeader />
    <Shelves />
  </View>
);

function Shelves() {
  const { t } = useTranslation();
  const { navigate } = useRootNav();
  const { data, error, isFetching, refetch } = useHomeShelves();
  const rails = useRails(data);
  // Cards without a channel add nothing, as an empty array is flattened away. The memo keeps the
  // list the same until the rails change.
  const channels = useMemo(
    () => rails.flatMap(({ cards }) => cards.flatMap(({ channel }) => channel ?? [])),
    [rails],
  );
  // Has to stay above the early returns below, since hooks must run in the same order at each
  // render.
  useOnNow('home', channels);
  if (!data) {
    // While a failed request is tried again, the loading state takes the place of the failure. An
    // error that comes when there is data already leaves the rails standing.
    if (error && !isFetching) return <FailedState title={t('nav.home')} error={error} onRetry={refetch} />;
    return <LoadingState label={t('common.loading')} />;
  }
  if (rails.length === 0) {
    return (
      <EmptyState
        title={t('m.empty.title')}
        body={t('m.empty.body')}
        action={{ label: t('m.empty.cta'), onPress: () => navigate('Settings') }}
      />
    );
  }
  return (
    <Refreshable refresh={() => refetch({ throwOnError: true })}>
      <ScrollList
        items={rails}
        sizeOf={measured}
        drawItem={drawRail}
        inset={space.sm}
        label={t('nav.home')}
      />
    </Refreshable>
  );
}

function useRails(home: HomeRes | undefined): readonly HomeRail[] {
  const library = usePhoneLibrary();
  const listsAdult = useAdultListed();
  const layout = usePreferencesQuery().data?.homeLayout ?? null;
  const channels = useFirstChannels();
  return useMemo(
    () => homeRails({ shelves: openShelves(home, listsAdult, library), layout, channels }),
    [home, listsAdult, library, layout, channels],
  );
}

/**
 * Kept outside the component so that the list gets the same two functions at each render. Null
 * gives no height in advance.
 */
const measured = () => null;
const drawRail = (rail: HomeRail) => <ShelfRail rail={rail} />;

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: colors.bg } });
