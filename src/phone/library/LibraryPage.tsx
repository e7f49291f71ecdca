/*
 * Shows the entrance to the library: two groups of cards, each card pushing a route. The page
 * gathers favorites, Trakt list and reminders only for the counts and posters on the cards.
 * Whether Trakt is linked decides which of two cards stands there and which query is renewed by
 * pulling. Group arranges the cards in pairs.
 */
import { useQuery } from '@tanstack/react-query';
import { Children, type ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAdultListed } from '@/data/adult';
import { useFavorites } from '@/data/library/favorites';
import { scheduledReminders } from '@/data/library/reminderTexts';
import { useTraktList } from '@/data/library/traktList';
import { useTraktStatus } from '@/data/links/trakt';
import { usePhoneLibrary } from '@/data/phoneLists';
import { remindersOptions } from '@/data/reminders';
import { TRAKT_PURPLE, TraktLogo } from '@/drawings/traktMarks';
import { Refreshable } from '@/phone/shell/Refreshable';
import { useRootNav } from '@/phone/shell/routes';
import { BellIcon, EpgIcon, StarIcon, WatchlistIcon } from '@/phone/ui/icons';
import { PageHeader } from '@/phone/ui/PageHeader';
import { colors, space, text } from '@/phone/ui/theme';
import { HubCard } from './HubCard';

/** Where all that the user has saved, watched or planned is found. */
export function LibraryPage() {
  const { t } = useTranslation();
  const { push } = useRootNav();
  const { bottom } = useSafeAreaInsets();
  const library = usePhoneLibrary();
  const showsAdult = useAdultListed();
  // The query is needed beside the list to tell "none" from "not known yet": until it has data the
  // count is undefined and isn't drawn, while a loaded empty list shows 0. The counts for Trakt
  // and reminders follow the same rule.
  const { favorites, query: follows } = useFavorites(library, showsAdult);
  const { count: traktCount, query: trakt } = useTraktList(library, showsAdult);
  const status = useTraktStatus();
  // Has the same options as the header of home, so both read one cache entry.
  const reminders = useQuery(remindersOptions);
  // Only what has a picture and isn't a channel goes into the fan. Of a film with a picture, one
  // without and a channel with a logo, one address is left. If none is left, the card has no fan.
  const posterUrls = favorites.flatMap(({ follow, imageUrl }) =>
    imageUrl && follow.entityType !== 'channel' ? imageUrl : [],
  );
  // What the list itself says goes first, and the status counts only while the list has no answer.
  // A `false` from the list is an answer too, which `??` keeps and `||` would pass over. Until
  // either has loaded, the card for connecting shows.
  const isLinked = trakt.data?.connected ?? status.data?.connected ?? false;
  // Renews three queries at once. The third is the list while Trakt is linked and otherwise the
  // status, so that a link made since then can show. If one of them fails, the whole promise
  // rejects, though the others still run to their end.
  const refresh = () =>
    Promise.all(
      [follows, reminders, isLinked ? trakt : status].map(({ refetch }) => refetch({ throwOnError: true })),
    );
  // The bottom inset is added to the padding of the content and not to the page, so the cards
  // scroll through to the edge while the footer can still be brought above it.
  return (
    <View style={styles.page}>
      <PageHeader title={t('watchlist.title')} />
      <Refreshable refresh={refresh}>
        <ScrollView
          showsVerticalScrollIndicator={false}
          contentContainerStyle={[styles.content, { paddingBottom: bottom + space.xl }]}
        >
          <Group title={t('watchlist.lists')}>
            <HubCard
              title={t('watchlist.myFavorites')}
              hint={t('watchlist.myFavoritesHint')}
              count={follows.data && favorites.length}
              tint={colors.accent}
              icon={<StarIcon filled size={23} color={colors.accent} />}
              posterUrls={posterUrls}
              onPress={() => push('MyFavorites')}
            />
            {isLinked ? (
              <HubCard
                title={t('watchlist.trakt')}
                hint={t('watchlist.traktHint')}
                count={trakt.data && traktCount}
                tint={TRAKT_PURPLE}
                icon={<TraktLogo size={25} />}
                onPress={() => push('TraktWatchlist')}
              />
            ) : (
              <HubCard
                title={t('watchlist.connectTrakt')}
                hint={t('watchlist.connectTraktHint')}
                tint={TRAKT_PURPLE}
                icon={<TraktLogo size={25} />}
                onPress={() => push('SettingsConnections')}
              />
            )}
            <HubCard
              title={t('watchlist.historyTitle')}
              hint={t('watchlist.historySub')}
              tint={colors.textSecondary}
              icon={<WatchlistIcon size={23} color={colors.textSecondary} />}
              onPress={() => push('History')}
            />
          </Group>
          <Group title={t('watchlist.plan')}>
            <HubCard
              title={t('watchlist.reminders')}
              hint={t('watchlist.remindersHint')}
              count={reminders.data && scheduledReminders(reminders.data).length}
              tint={colors.live}
              icon={<BellIcon size={23} color={colors.live} />}
              onPress={() => push('Reminders')}
            />
            <HubCard
              title={t('watchlist.guide')}
              hint={t('watchlist.guideHint')}
              tint={colors.accent}
              icon={<EpgIcon size={23} color={colors.accent} />}
              onPress={() => push('Guide')}
            />
          </Group>
          <Text style={styles.footer}>{t('watchlist.footerHint')}</Text>
        </ScrollView>
      </Refreshable>
    </View>
  );
}

/**
 * Of an odd number of cards the first takes a whole line and the rest go in pairs: three make 1 +
 * 2, two make one pair. The lists are always three, since either Trakt card fills the same place,
 * so the favorites get the width their posters need. Children.count includes null and false, so a
 * card left out with `&&` would still take up a place.
 */
const Group = ({ title, children }: { title: string; children: ReactNode }) => (
  <View>
    <Text role="heading" style={styles.groupTitle}>
      {title}
    </Text>
    <View style={styles.cards}>
      {Children.map(children, (card, i) => (
        <View style={[styles.place, i === 0 && Children.count(children) % 2 === 1 && styles.whole]}>
          {card}
        </View>
      ))}
    </View>
  </View>
);

/**
 * Each place pads half a gap on both sides, which makes one whole gap between two cards. The
 * negative margin takes back the outer halves, so the cards line up with the title. The gap is
 * within the 50 percent; added outside, it would push the second card to the next line.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.bg },
  content: { paddingHorizontal: space.md },
  groupTitle: { ...text.kicker, marginTop: space.md, marginBottom: space.sm },
  cards: { flexDirection: 'row', flexWrap: 'wrap', marginHorizontal: -space.sm / 2 },
  place: { flexDirection: 'row', width: '50%', marginBottom: space.sm, paddingHorizontal: space.sm / 2 },
  /** The first of an odd number, so that none stands alone at the end. */
  whole: { width: '100%' },
  footer: { ...text.small, marginTop: space.lg, textAlign: 'center' },
});
