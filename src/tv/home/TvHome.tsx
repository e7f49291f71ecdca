/*
 * Lays out the home page: the billboard, the strip of matches above and one shelf at the bottom.
 * Focusing a card in a shelf or the strip writes to the shared preview, which the billboard reads,
 * so the page itself holds no focused card. When shelves are loaded anew, the previewed card is
 * looked up again by shelf and card id and sent once more. Without shelves and matches, a message
 * tells why.
 */
import { useIsRestoring } from '@tanstack/react-query';
import type { TFunction } from 'i18next';
import { useEffect, useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import type { FixtureCardDto } from '@/api/contracts/sports';
import { useCatalogStore, useLibrary } from '@/data/catalog/catalogStore';
import { type HomeRail, homeRail } from '@/data/home/homeCards';
import { type HomeItem, kickerOf, shelfTitle } from '@/data/home/homeModel';
import { useHomeModel } from '@/data/home/homeShelves';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import { transition } from '@/native/motion';
import { NoLibrary } from '@/tv/shell/NoLibrary';
import { openCard } from '@/tv/shell/openCard';
import { navigate, openPage, useCanvasActive } from '@/tv/shell/shell';
import { MediaRail } from '@/tv/ui/MediaRail';
import { StateMessage } from '@/tv/ui/StateMessage';
import { theme, tvMetrics } from '@/tv/ui/theme';
import { FixtureStrip, STRIP_HEIGHT } from './FixtureStrip';
import { HomeBillboard } from './HomeBillboard';
import { heroOf } from './heroModel';
import { clearPreview, latestPreview, showPreview } from './homePreview';

/** The lowest part of the billboard shows through above the shelf. */
const ROW_HEIGHT = tvMetrics.screen.height - tvMetrics.heroHeight + 58;
/**
 * The billboard's copy starts below the strip; the value is passed on only when there are matches.
 */
const COPY_TOP = tvMetrics.overscanY + STRIP_HEIGHT + theme.spacing.lg;
/** Shelves drawn beyond the one in view, so that it glides in with its pictures. */
const ROWS_AHEAD = 2;

export function TvHome() {
  const { t } = useTranslation();
  const { fixtures, shelves, query } = useHomeModel(useLibrary());
  // Keeps the same rails until the shelves change; otherwise the effect below would run after each
  // render.
  const rails = useMemo(() => shelves.map(homeRail), [shelves]);
  const covered = !useCanvasActive();

  // Returned as the cleanup, so the preview is emptied when the page goes, not when it comes.
  useEffect(() => clearPreview, []);
  // What comes anew may say more of the same card, or say it in another language.
  useEffect(() => {
    // With nothing previewed yet, the first card of the first shelf is taken. A previewed match
    // has no card, so no shelf is found and it stays. The same goes for a card that has since left
    // its shelf: its index is -1 and the preview is left alone.
    const shown = latestPreview();
    const rail = shown ? rails.find(({ shelf }) => shelf.id === shown.card?.shelfId) : rails[0];
    const index = shown ? rail?.cards.findIndex(({ id }) => id === shown.card?.id) : 0;
    if (rail && index !== undefined && index >= 0) showPreview(heroAt(rail, index, t));
  }, [rails, t]);

  if (rails.length === 0 && fixtures.length === 0) return <NothingYet query={query} />;
  return (
    <View style={StyleSheet.absoluteFill}>
      <HomeBillboard copyTopInset={fixtures.length > 0 ? COPY_TOP : undefined} />
      {fixtures.length > 0 && <FixtureStrip fixtures={fixtures} covered={covered} onSelect={openFixture} />}
      <Shelves rails={rails} covered={covered} isTopmost={fixtures.length === 0} />
    </View>
  );
}

/**
 * Relies on a shelf's items and its cards having the same order. The ids are added here so that
 * the effect above can find the card again.
 */
const heroAt = ({ shelf, cards }: HomeRail, index: number, t: TFunction) => ({
  ...heroOf(shelf.items[index]!, kickerOf(shelf, index, t), t),
  card: { shelfId: shelf.id, id: cards[index]!.id },
});

const openFixture = (fixture: FixtureCardDto) => openPage('fixture', { fixture });

/** A channel that can't be played from here can be looked for in the list. */
function open(item: HomeItem) {
  // A live channel can also come as something to resume, and needs the same way out.
  const isChannel = item.type === 'channel' || (item.type === 'resume' && item.data.kind === 'live');
  openCard(item, isChannel ? () => navigate('live') : undefined);
}

type ShelvesProps = {
  rails: readonly HomeRail[];
  covered: boolean;
  /** Nothing lies above them. */
  isTopmost: boolean;
};

/** One shelf at a time; Up and Down page through them. */
function Shelves({ rails, covered, isTopmost }: ShelvesProps) {
  const { t } = useTranslation();
  // The empty shelfId matches no shelf until one is paged to or focused; row serves as the
  // fallback for it. `furthest` never shrinks here, and `visit` counts the paging.
  const [view, setView] = useState({ shelfId: '', row: 0, furthest: 0, visit: 0 });
  // By its name, since watching something puts a new shelf above it.
  const known = rails.findIndex(({ shelf }) => shelf.id === view.shelfId);
  // If a new shelf pushes the known one from row 1 to 2, row becomes 2. If the known shelf has
  // gone, its old place is used, limited to the last one: row 3 with three shelves left gives 2.
  const row = known < 0 ? Math.min(view.row, rails.length - 1) : known;
  // Counts a visit each time, so that a shelf gets a new focusNonce even when the user comes back
  // to it. The update builds on the latest state, so quick presses don't lose a count.
  const page = (to: number) =>
    setView(({ furthest, visit }) => ({
      shelfId: rails[to]!.shelf.id,
      row: to,
      furthest: Math.max(furthest, to),
      visit: visit + 1,
    }));

  // At first 0 + 2 + 1 = 3 shelves are drawn; once row 2 was reached, 5. Those passed stay mounted
  // when paging up. They all lie in one place, shifted by whole rows, and only the current one is
  // opaque and uncovered.
  return (
    <TVFocusGuideView trapFocusDown trapFocusUp={isTopmost} style={styles.window}>
      {rails.slice(0, Math.max(view.furthest, row) + ROWS_AHEAD + 1).map(({ shelf, cards }, i) => (
        <View
          key={shelf.id}
          style={[
            styles.row,
            { opacity: i === row ? 1 : 0, transform: [{ translateY: (i - row) * ROW_HEIGHT }] },
          ]}
        >
          <MediaRail
            title={shelfTitle(shelf, t)}
            items={cards}
            covered={covered || i !== row}
            hasTVPreferredFocus={i === 0}
            focusNonce={shelf.id === view.shelfId ? view.visit : 0}
            onItemFocus={({ index }) => {
              // Uses the index in this shelf, so the billboard gets the kicker that belongs to
              // this place.
              showPreview(heroAt(rails[i]!, index, t));
              // Not whenever they differ: the user may have paged on before this is heard.
              if (known < 0) setView({ ...view, shelfId: shelf.id, row: i });
            }}
            onItemSelect={({ index }) => open(shelf.items[index]!)}
            onExitUp={i > 0 ? () => page(i - 1) : undefined}
            onExitDown={i < rails.length - 1 ? () => page(i + 1) : undefined}
            testID={shelf.id}
          />
        </View>
      ))}
    </TVFocusGuideView>
  );
}

function NothingYet({ query }: Pick<ReturnType<typeof useHomeModel>, 'query'>) {
  const { t } = useTranslation();
  const isRestoring = useIsRestoring();
  const hasPlaylist = useCatalogStore(({ playlistId }) => playlistId !== null);
  // While stored queries are being restored or the first load runs, a missing playlist proves
  // nothing yet, so this waits for both.
  if (!hasPlaylist && !isRestoring && !query.isLoading) {
    return <NoLibrary title={t('tv.home.emptyTitle')} body={t('tv.home.emptyBody')} />;
  }
  // Comes after the check for a playlist: without one, asking again wouldn't help.
  if (query.isError && !isRestoring) {
    const retry = { label: t('common.retry'), onPress: () => void query.refetch() };
    return <StateMessage message={t('errors.network')} retry={retry} />;
  }
  return <StateMessage loading message={t('common.loading')} />;
}

/**
 * The window is one row high and cuts off the rest, so neighbouring shelves slide in and out at
 * its edges.
 */
const styles = StyleSheet.create({
  window: { position: 'absolute', left: 0, right: 0, bottom: 0, height: ROW_HEIGHT, overflow: 'hidden' },
  row: {
    position: 'absolute',
    left: 0,
    right: 0,
    height: ROW_HEIGHT,
    justifyContent: 'flex-end',
    paddingBottom: tvMetrics.overscanY - theme.spacing.md,
    ...transition('transform, opacity', 260, 'cubic-bezier(0.22, 0.8, 0.3, 1)'),
  },
});
