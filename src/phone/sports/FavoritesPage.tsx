/*
 * Lists the followed leagues and teams in two sections, each row with a star that ends the
 * following. What fills the page is decided in order: without data `Missing` speaks for the query,
 * with data but no sides there is an empty state, and otherwise come the sections. The rows are
 * those of `useFollowedSides`; the query itself is read to tell "not loaded" from "nothing
 * followed".
 */
import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, View } from 'react-native';
import { setFollowed, useFollowsQuery } from '@/data/follows';
import { mayRemove, useClosingRows } from '@/data/library/closingRows';
import { type FollowedSide, useFollowedSides } from '@/data/sports/useFollowedSides';
import { Touchable } from '@/native/touch/Touchable';
import { EmptyState } from '@/phone/ui/EmptyState';
import { AtmosBackground } from '@/phone/ui/GlassCard';
import { StarIcon } from '@/phone/ui/icons';
import { PageHeader } from '@/phone/ui/PageHeader';
import { SectionHeader } from '@/phone/ui/SectionHeader';
import { colors, space, TOUCH } from '@/phone/ui/theme';
import { Missing } from './ui/Missing';
import { SideTile } from './ui/SideTile';

/** The leagues and the teams that the user follows. */
export function FavoritesPage() {
  const { t } = useTranslation();
  const query = useFollowsQuery();
  const sides = useFollowedSides();
  // Gets the very list that the sections draw from. Its partner is `mayRemove`, which is asked at
  // each tap on a star: while that says no, the tap does nothing.
  useClosingRows(sides);
  return (
    <View style={styles.page}>
      <AtmosBackground />
      <PageHeader title={t('matchday.favoritesTitle')} />
      {!query.data ? (
        <Missing of={query} />
      ) : sides.length === 0 ? (
        <EmptyState
          icon={<StarIcon size={40} color={colors.accent} />}
          title={t('matchday.favoritesEmptyTitle')}
          body={t('matchday.favoritesEmptyBody')}
        />
      ) : (
        <ScrollView contentContainerStyle={styles.sections}>
          <Section
            title={t('matchday.favoritesLeagues')}
            sides={sides.filter(({ entityType }) => entityType === 'league')}
          />
          <Section
            title={t('matchday.favoritesTeams')}
            sides={sides.filter(({ entityType }) => entityType === 'team')}
          />
        </ScrollView>
      )}
    </View>
  );
}

/**
 * Draws nothing, not even its heading, if the user follows none of its kind. In a row `pageId`
 * says which page the tile opens, while `entityType` and `entityRef` say what is unfollowed; they
 * are not interchangeable. The request isn't awaited, and the empty `catch` keeps a failure from
 * becoming an unhandled rejection.
 */
function Section({ title, sides }: { title: string; sides: readonly FollowedSide[] }) {
  const { t } = useTranslation();
  if (sides.length === 0) return null;
  return (
    <View>
      <SectionHeader title={title} />
      {sides.map(({ id, pageId, name, crestUrl, entityType, entityRef }) => (
        <View key={id} style={styles.row}>
          <SideTile
            pageId={pageId}
            name={name}
            crestUrl={crestUrl}
            isTeam={entityType === 'team'}
            isFollowed={false} // its star stands beside it
          />
          <Touchable
            label={`${t('matchday.unfollow')} · ${name}`}
            onPress={() => mayRemove() && void setFollowed({ entityType, entityRef }, false).catch(() => {})} // it comes back
            style={styles.star}
          >
            <StarIcon size={22} color={colors.accent} filled />
          </Touchable>
        </View>
      ))}
    </View>
  );
}

/**
 * The star's box is a full `TOUCH` high around an icon of 22, so the area to tap doesn't depend on
 * the drawing.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.bg },
  sections: { gap: space.md, paddingTop: space.sm, paddingBottom: space.xl },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    marginBottom: space.sm,
    paddingLeft: space.md,
    paddingRight: 4,
  },
  star: { width: TOUCH + 4, height: TOUCH, alignItems: 'center', justifyContent: 'center' },
});
