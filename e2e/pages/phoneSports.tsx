/*
 * Draws the building blocks of the phone's sports pages on one screen, fed with example fixtures
 * and fixed names. Most presses lead nowhere, but the follow button and the bell work on real
 * hooks, so rendering waits for a session and sits inside the app's query client. The samples
 * include edge cases: very long names, right-to-left text, a crest without a URL and one whose
 * image is missing.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import { ScrollView, Text, View } from 'react-native';
import type { FixtureCardDto } from '@/api/contracts/sports';
import { queryClient } from '@/app/queryClient';
import { ensureSession } from '@/app/session';
import { useIsFollowed } from '@/data/follows';
import { useBells } from '@/data/sports/bells';
import { exampleFixture } from '@/data/sports/exampleFixture';
import { BellButton } from '@/phone/sports/ui/BellButton';
import { FollowButton } from '@/phone/sports/ui/FollowButton';
import { LiveDot } from '@/phone/sports/ui/LiveDot';
import { SideTile } from '@/phone/sports/ui/SideTile';
import { SportDisc } from '@/phone/sports/ui/SportDisc';
import { StateChip } from '@/phone/sports/ui/StateChip';
import { Crest } from '@/phone/ui/Crest';
import { AtmosBackground, GlassCard } from '@/phone/ui/GlassCard';
import { colors, text } from '@/phone/ui/theme';
import '@/i18n/i18n';
import '@/native/fonts';

/** What the phone's pages of sports are drawn with, in all its states. */
const Kit = () => (
  <View style={{ flex: 1 }}>
    <AtmosBackground />
    <ScrollView contentContainerStyle={{ gap: 16, padding: 16 }}>
      <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={{ gap: 8 }}>
        <SportDisc sport="Soccer" label="Football" liveCount={3} onPress={nothing} />
        <SportDisc isActive sport="basketball" label="Basketball" liveCount={12} onPress={nothing} />
        <SportDisc sport="americanfootball" label="Amerikanischer Fußball" onPress={nothing} />
        <SportDisc sport="f1" label="Motorsport" onPress={nothing} />
        <SportDisc sport="darts" label="Darts" onPress={nothing} />
      </ScrollView>
      <GlassCard live padding={14}>
        <Line>
          <LiveDot />
          {STATES.map((changes) => (
            <StateChip key={changes.state} match={exampleFixture(changes)} />
          ))}
        </Line>
      </GlassCard>
      <GlassCard padding={14}>
        <Bell match={NEXT} />
      </GlassCard>
      <Line>
        <FollowButton target={{ entityType: 'team', entityRef: '7', label: 'Owls' }} />
        <Crest url={null} name="premier league" size={44} />
        <Crest url="/missing.png" name="" size={44} isRound />
      </Line>
      <Team name="Owls" />
      <SideTile
        name="Donaudampfschifffahrtsgesellschaft-Pokal der Damen"
        line="Österreich · 2026/27"
        crestUrl={null}
        isTeam={false}
        isFollowed={false}
        onPress={nothing}
      />
      <SideTile name="الدوري السعودي" crestUrl={null} isTeam={false} isFollowed onPress={nothing} />
    </ScrollView>
  </View>
);

/**
 * Declared below Kit, as are STATES and NEXT. That works because Kit reads them when it renders,
 * which happens after the whole module has run.
 */
const nothing = () => {};

/**
 * Each entry holds just what differs from the example fixture. The type makes state compulsory
 * because Kit uses it as the key of the chip, so a state may appear once only.
 */
const STATES: (Partial<FixtureCardDto> & Pick<FixtureCardDto, 'state'>)[] = [
  { state: 'NS' },
  { state: 'LIVE', minute: 12 },
  { state: 'HT' },
  { state: 'FT' },
  { state: 'POSTP' },
];

/**
 * 7,200,000 ms is two hours, which has to agree with the text drawn by Bell. The time is taken
 * once, when the module loads, so the fixture draws nearer while the page stays open.
 */
const NEXT = exampleFixture({ id: 'next', startUtc: new Date(Date.now() + 7_200_000).toISOString() });

const Line = ({ children }: { children: ReactNode }) => (
  <View style={{ flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 10 }}>{children}</View>
);

/**
 * useBells gives a function that is asked for the bell of one fixture. When it has none for this
 * match, the text stands alone without a button.
 */
function Bell({ match }: { match: FixtureCardDto }) {
  const bell = useBells()(match);
  return (
    <Line>
      <Text style={text.strong}>In two hours</Text>
      {bell && <BellButton match={match} bell={bell} />}
    </Line>
  );
}

/**
 * Asks about the same team, type "team" with ref "7", as the FollowButton in Kit. The two must
 * keep the same ref, else pressing the button would no longer be reflected in this tile.
 */
function Team({ name }: { name: string }) {
  const isFollowed = useIsFollowed({ entityType: 'team', entityRef: '7' });
  return <SideTile isTeam name={name} crestUrl={null} isFollowed={isFollowed} onPress={nothing} />;
}

// The first render comes after ensureSession has resolved, so no hook here runs before that. If it
// rejects, the page stays empty.
void ensureSession().then(() =>
  createRoot(document.querySelector('#root')!).render(
    <QueryClientProvider client={queryClient}>
      <View style={{ flex: 1, backgroundColor: colors.bg }}>
        <Kit />
      </View>
    </QueryClientProvider>,
  ),
);
