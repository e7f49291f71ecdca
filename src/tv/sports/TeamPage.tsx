/*
 * Loads a team by id and shows its head, an optional description, and its upcoming or finished
 * matches. TeamPage handles the waiting and passes complete data to Team, so Team's hooks can rely
 * on it. The tab in force picks one part of the schedule, which feeds either the board or a
 * notice.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { TeamDetailDto } from '@/api/contracts/sports';
import { useTeam } from '@/data/sports/leagues';
import { firstPart, useSchedule } from '@/data/sports/schedule';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import { Crest } from '@/tv/ui/Crest';
import { text, theme, tvMetrics } from '@/tv/ui/theme';
import { FixtureBoard } from './FixtureBoard';
import { FollowButton } from './FollowButton';
import { Missing } from './Missing';
import { Notice } from './Notice';
import { PageHead } from './PageHead';
import { Tabs } from './Tabs';

/** A team and its matches. */
export function TeamPage({ id, name }: { id: string; name: string }) {
  const query = useTeam(id);
  // The name from the opening page is needed only here; once data is there, the team's own name is
  // shown.
  return query.data ? <Team team={query.data} /> : <Missing of={query} name={name} />;
}

/**
 * The first entry of each pair is also a key of the schedule, so the two have to keep matching.
 * The Tab type is derived from this list.
 */
const TABS = [
  ['upcoming', 'matchday.tabst_upcoming'],
  ['finished', 'matchday.tabst_finished'],
] as const;
type Tab = (typeof TABS)[number][0];

function Team({ team }: { team: TeamDetailDto }) {
  const { t } = useTranslation();
  const { id, name, sport, badgeUrl, leagueName, formedYear, stadium, description, next, past } = team;
  const schedule = useSchedule(next, past);
  // Null means that the user has not chosen yet.
  const [chosen, setChosen] = useState<Tab | null>(null);
  // Until a tab is chosen, the page follows what firstPart picks from the schedule. A choice then
  // stays, even if that part is empty and only the notice can be shown.
  const tab = chosen ?? firstPart(schedule);
  const fixtures = schedule[tab];
  // The tabs are left out when the team has no matches in either direction. The key on the board
  // makes React build a new one for each tab, so nothing it holds carries over from the other.
  return (
    <View style={styles.page}>
      <PageHead
        emblem={<Crest url={badgeUrl} name={name} size={60} isRound />}
        sport={sport}
        eyebrow={[leagueName, formedYear && t('matchday.founded', { year: formedYear })]}
        title={name}
        note={stadium}
        action={<FollowButton autoFocus target={{ entityType: 'team', entityRef: id, label: name }} />}
      />
      {!!description && (
        <Text numberOfLines={3} style={styles.about}>
          {description}
        </Text>
      )}
      {next.length + past.length > 0 && <Tabs tabs={TABS} shown={tab} onChoose={setChosen} />}
      <TVFocusGuideView trapFocusDown trapFocusRight style={styles.body}>
        {fixtures.length > 0 ? (
          <FixtureBoard key={tab} fixtures={fixtures} isAhead={tab === 'upcoming'} />
        ) : (
          <Notice title={t('matchday.noScheduleTitle')} body={t('matchday.noScheduleBody')} />
        )}
      </TVFocusGuideView>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  about: {
    ...text.small,
    maxWidth: 720,
    marginLeft: tvMetrics.contentLeft,
    marginBottom: theme.spacing.md,
    lineHeight: 18,
  },
  body: { flex: 1, marginBottom: tvMetrics.overscanY },
});
