/*
 * Shows a team in three tabs: matches ahead, matches played, and a text about it. `useTeam` loads
 * the team, `useSchedule` makes the two lists from its `next` and `past`, and the tab picks what
 * is drawn. Until the team is there, the head makes do with the name from the route, and `Missing`
 * takes the place below the tabs.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useTeam } from '@/data/sports/leagues';
import { firstPart, useSchedule } from '@/data/sports/schedule';
import { Chips } from '@/phone/ui/Chips';
import { Crest } from '@/phone/ui/Crest';
import { AtmosBackground } from '@/phone/ui/GlassCard';
import { colors, space, text } from '@/phone/ui/theme';
import { FollowButton } from './ui/FollowButton';
import { Missing } from './ui/Missing';
import { PageHead } from './ui/PageHead';
import { Schedule } from './ui/Schedule';

/**
 * These are also the keys of the chips; all but `about` are keys of the schedule, too.
 */
type Tab = 'upcoming' | 'finished' | 'about';

/** A team and its matches. */
export function TeamPage({ teamId, name: knownName = '' }: { teamId: string; name?: string }) {
  const { t } = useTranslation();
  const query = useTeam(teamId);
  const team = query.data;
  // Hooks must run on every render, so this one is called with `undefined` until the team is
  // loaded.
  const schedule = useSchedule(team?.next, team?.past);
  // `null` means that the user hasn't chosen yet, and only then does the page pick a tab.
  const [chosen, setChosen] = useState<Tab | null>(null);
  // A tap made while the team loads stays in force when it arrives, as `chosen` comes first. The
  // tab is also the `key` of `Schedule`, so a switch mounts a new one and carries over no state
  // from the other list.
  const tab = chosen ?? (team ? firstPart(schedule) : 'upcoming');
  const name = team?.name ?? knownName;
  return (
    <View style={styles.page}>
      <AtmosBackground />
      <PageHead
        emblem={<Crest url={team?.badgeUrl} name={name} size={44} isRound />}
        title={name}
        sport={team?.sport}
        facts={[team?.leagueName, team?.formedYear && t('matchday.founded', { year: team.formedYear })]}
        action={<FollowButton target={{ entityType: 'team', entityRef: teamId, label: name }} />}
      />
      <Chips
        items={[
          { key: 'upcoming', label: t('matchday.tabst_upcoming') },
          { key: 'finished', label: t('matchday.tabst_finished') },
          { key: 'about', label: t('matchday.aboutTitle') },
        ]}
        selectedKey={tab}
        onSelect={(key) => setChosen(key as Tab)}
      />
      {!team ? (
        <Missing of={query} />
      ) : tab !== 'about' ? (
        <Schedule key={tab} matches={schedule[tab]} isAhead={tab === 'upcoming'} />
      ) : (
        <ScrollView contentContainerStyle={styles.about}>
          {team.stadium && <Text style={text.strong}>{team.stadium}</Text>}
          <Text style={styles.description}>{team.description || t('matchday.noData')}</Text>
        </ScrollView>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.bg },
  about: { gap: space.sm, padding: space.md, paddingBottom: space.xl },
  description: { ...text.body, maxWidth: 620, color: colors.textSecondary, lineHeight: 23 },
});
