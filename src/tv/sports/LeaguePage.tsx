/*
 * Shows a league's page: head with follow button, tabs, and below them the part chosen. LeaguePage
 * waits for the league itself, and only then does League mount and ask for the schedule. Standings
 * and teams run their own queries when their tab is shown, while the other parts are read from the
 * schedule already at hand. Each part tells missing data, an empty answer and content apart.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import type { LeagueDto } from '@/api/contracts/sports';
import { useFollowMarks } from '@/data/follows';
import { regionName } from '@/data/sports/countries';
import { useLeague, useStandings, useTeamsOfLeague } from '@/data/sports/leagues';
import { useLeaguePage } from '@/data/sports/schedule';
import { sportLabel } from '@/data/sports/sports';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import { FocusList } from '@/native/list/FocusList';
import { openPage } from '@/tv/shell/shell';
import { Crest } from '@/tv/ui/Crest';
import { theme, tvMetrics } from '@/tv/ui/theme';
import { drawEntityTile } from './EntityTile';
import { FixtureBoard } from './FixtureBoard';
import { FollowButton } from './FollowButton';
import { Missing } from './Missing';
import { Notice } from './Notice';
import { PageHead } from './PageHead';
import { StandingsTable } from './StandingsTable';
import { Tabs } from './Tabs';

/** A league: what is played in it, how it stands, and who takes part. */
export function LeaguePage({ id, name }: { id: string; name: string }) {
  // The name from the caller goes to Missing, so the page can be titled before the league is
  // there.
  const query = useLeague(id);
  return query.data ? <League league={query.data} /> : <Missing of={query} name={name} />;
}

function League({ league }: { league: LeagueDto }) {
  const { t, i18n } = useTranslation();
  const { id, name, sport, country, currentSeason, logoUrl } = league;
  // What is left after taking out the schedule and the tabs is the state of the queries behind
  // them. It is kept as one object because Missing takes it whole.
  const { schedule, part, parts, choose, ...answers } = useLeaguePage(id);
  // Standings and teams must be ruled out first, since only the remaining parts are keys of the
  // schedule. An empty part shows the notice only once the answers are known; before that it may
  // just not have loaded. The key gives each part a board of its own, so scroll position and focus
  // don't carry over from one tab to another. Bells are offered on 'upcoming' alone.
  return (
    <View style={styles.page}>
      <PageHead
        emblem={<Crest url={logoUrl} name={name} size={60} />}
        eyebrow={[sportLabel(t, sport), country && regionName(country, i18n.language, t), currentSeason]}
        title={name}
        action={<FollowButton target={{ entityType: 'league', entityRef: id, label: name }} />}
      />
      <Tabs hasTVPreferredFocus tabs={parts} shown={part} onChoose={choose} />
      <TVFocusGuideView trapFocusDown trapFocusRight style={styles.body}>
        {part === 'standings' ? (
          <Standings leagueId={id} />
        ) : part === 'teams' ? (
          <Teams leagueId={id} />
        ) : schedule[part].length > 0 ? (
          <FixtureBoard key={part} fixtures={schedule[part]} isAhead={part === 'upcoming'} />
        ) : answers.isKnown ? (
          <Notice title={t('matchday.noScheduleTitle')} body={t('matchday.noScheduleBody')} />
        ) : (
          <Missing of={answers} />
        )}
      </TVFocusGuideView>
    </View>
  );
}

function Standings({ leagueId }: { leagueId: string }) {
  const { t } = useTranslation();
  const query = useStandings(leagueId);
  // Covers loading as well as failure; past this point an empty table is a real answer.
  if (!query.data) return <Missing of={query} />;
  return query.data.length > 0 ? (
    <StandingsTable rows={query.data} />
  ) : (
    <Notice title={t('matchday.noStandingsTitle')} body={t('matchday.noStandingsBody')} />
  );
}

const TEAM_COLUMNS = 3;

function Teams({ leagueId }: { leagueId: string }) {
  const { t } = useTranslation();
  const query = useTeamsOfLeague(leagueId);
  // Gives a function that is asked for each team below, so one hook serves the whole grid, however
  // many teams there are.
  const isFollowed = useFollowMarks('team');
  const teams = query.data;
  if (!teams) return <Missing of={query} />;
  if (teams.length === 0) return <Notice title={t('matchday.teamsTitle')} body={t('matchday.noData')} />;
  // Tiles are mapped in the order of teams, so the pressed index finds the full team object, which
  // the team page receives instead of the tile's reduced item.
  return (
    <FocusList
      columns={TEAM_COLUMNS}
      items={teams.map((team) => ({
        id: team.id,
        name: team.name,
        line: team.shortName,
        crestUrl: team.badgeUrl,
        isRound: true,
        isFollowed: isFollowed(team),
      }))}
      lineSize={58}
      drawItem={drawEntityTile}
      onItemSelect={({ index }) => openPage('team', teams[index]!)}
      style={styles.teams}
      testID="teams"
    />
  );
}

/**
 * The body takes the height left under the tabs, and its bottom margin keeps whichever part is
 * shown out of the overscan area.
 */
const styles = StyleSheet.create({
  page: { flex: 1 },
  body: { flex: 1, marginBottom: tvMetrics.overscanY },
  teams: {
    flex: 1,
    marginTop: theme.spacing.sm,
    marginLeft: tvMetrics.contentLeft,
    marginRight: tvMetrics.overscanX,
  },
});
