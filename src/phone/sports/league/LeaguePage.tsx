/*
 * Shows a league's head, a chip for each of its parts, and the part that is chosen.
 * `useLeaguePage` supplies the choice and the matches, while `Standings` and `Teams` are mounted
 * only for their own part and run their own queries. A part without data goes through
 * `MissingPart`, so that trying again works alike in all of them.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useFollowMarks } from '@/data/follows';
import { regionName } from '@/data/sports/countries';
import { useLeague, useStandings, useTeamsOfLeague } from '@/data/sports/leagues';
import { type LeaguePart, useLeaguePage } from '@/data/sports/schedule';
import { sportLabel } from '@/data/sports/sports';
import { Chips } from '@/phone/ui/Chips';
import { Crest } from '@/phone/ui/Crest';
import { EmptyState } from '@/phone/ui/EmptyState';
import { AtmosBackground } from '@/phone/ui/GlassCard';
import { colors } from '@/phone/ui/theme';
import { FollowButton } from '../ui/FollowButton';
import { Missing, type MissingProps } from '../ui/Missing';
import { PageHead } from '../ui/PageHead';
import { Schedule } from '../ui/Schedule';
import { SideList } from '../ui/SideList';
import { StandingsTable } from './StandingsTable';

/**
 * `name` is what the opener already knows. It titles the page until the league is loaded, whose
 * own name then replaces it.
 */
type LeaguePageProps = { leagueId: string; name?: string };

/** A league: what is played in it, how it stands, and who takes part. */
export function LeaguePage({ leagueId, name: knownName = '' }: LeaguePageProps) {
  const { t, i18n } = useTranslation();
  const { data: league } = useLeague(leagueId);
  // What is left over in `answers` includes `isKnown`, and also the `isError`, `error` and
  // `refetch` by which it passes for a query in `MissingPart`.
  const { schedule, part, parts, choose, ...answers } = useLeaguePage(leagueId);
  const name = league?.name ?? knownName;
  // Standings and teams are dealt with first, so what remains of `part` can index `schedule`. An
  // empty list counts as missing only while `isKnown` is false: matches that are there are drawn
  // at once, and a list known to be empty is left to `Schedule`.
  return (
    <View style={styles.page}>
      <AtmosBackground />
      <PageHead
        emblem={<Crest url={league?.logoUrl} name={name} size={44} />}
        title={name}
        facts={[
          league && sportLabel(t, league.sport),
          league?.country && regionName(league.country, i18n.language, t),
          league?.currentSeason,
        ]}
        action={<FollowButton target={{ entityType: 'league', entityRef: leagueId, label: name }} />}
      />
      <Chips
        items={parts.map(([key, label]) => ({ key, label: t(label) }))}
        selectedKey={part}
        onSelect={(key) => choose(key as LeaguePart)}
      />
      {part === 'standings' ? (
        <Standings leagueId={leagueId} />
      ) : part === 'teams' ? (
        <Teams leagueId={leagueId} />
      ) : schedule[part].length === 0 && !answers.isKnown ? (
        <MissingPart leagueId={leagueId} of={answers} />
      ) : (
        <Schedule key={part} matches={schedule[part]} isAhead={part === 'upcoming'} />
      )}
    </View>
  );
}

/** Whoever tries again gets the league itself, too, if that is missing. */
function MissingPart({ leagueId, of }: MissingProps & { leagueId: string }) {
  const { data: league, refetch } = useLeague(leagueId);
  // `Promise.all` accepts plain values, too: with the league at hand the second entry is just
  // `false`, and only the part is fetched.
  const retry = () => Promise.all([of.refetch(), !league && refetch()]);
  // The fields are picked one by one so that `Missing` gets the joint `retry` in place of the
  // part's own `refetch`.
  return <Missing of={{ isError: of.isError, error: of.error, refetch: retry }} />;
}

function Standings({ leagueId }: { leagueId: string }) {
  const { t } = useTranslation();
  const query = useStandings(leagueId);
  // No data and no rows are different answers: without data the user can try again, while an empty
  // array is a real answer and gets the empty state.
  if (!query.data) return <MissingPart leagueId={leagueId} of={query} />;
  return query.data.length > 0 ? (
    <StandingsTable rows={query.data} />
  ) : (
    <EmptyState title={t('matchday.noStandingsTitle')} body={t('matchday.noStandingsBody')} />
  );
}

function Teams({ leagueId }: { leagueId: string }) {
  const { t } = useTranslation();
  const query = useTeamsOfLeague(leagueId);
  // Asks the follows and not the teams' answer. It stands above the early returns because hooks
  // must run in the same order on every render.
  const isFollowed = useFollowMarks('team');
  if (!query.data) return <MissingPart leagueId={leagueId} of={query} />;
  if (query.data.length === 0)
    return <EmptyState title={t('matchday.teamsTitle')} body={t('matchday.noData')} />;
  return (
    <SideList
      sides={query.data.map((team) => ({
        id: team.id,
        pageId: team.id,
        name: team.name,
        line: team.shortName,
        crestUrl: team.badgeUrl,
        isTeam: true,
        isFollowed: isFollowed(team),
      }))}
    />
  );
}

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: colors.bg } });
