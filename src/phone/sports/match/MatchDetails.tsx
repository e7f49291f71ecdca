/*
 * Shows what is known of one match behind a row of chips, one tab at a time. The offered tabs are
 * worked out anew on each render from the coverage flags and the highlight link, while only the
 * user's choice is kept in state. Panel then draws the part that belongs to the current tab.
 * Coverage can promise a part whose data is empty, so Panel checks the data itself and falls back
 * to the no-data text.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { FixtureDetailDto } from '@/api/contracts/sports';
import { canonicalSport } from '@/data/sports/sports';
import { openUrl } from '@/native/openUrl';
import { Button } from '@/phone/ui/Button';
import { Chips } from '@/phone/ui/Chips';
import { space, text } from '@/phone/ui/theme';
import { Lineups } from './Lineups';
import { Meetings } from './Meetings';
import { Statistics } from './Statistics';
import { Timeline } from './Timeline';

type Tab = 'timeline' | 'stats' | 'lineups' | 'h2h' | 'highlights';

/** Only what there is. Sources know the events of other sports too badly to show them. */
const tabsOf = ({ sport, coverage, highlightUrl }: FixtureDetailDto): Tab[] => [
  ...(coverage.events && canonicalSport(sport) === 'football' ? (['timeline'] as const) : []),
  ...(coverage.statistics ? (['stats'] as const) : []),
  ...(coverage.lineups ? (['lineups'] as const) : []),
  ...(coverage.h2h ? (['h2h'] as const) : []),
  ...(highlightUrl ? (['highlights'] as const) : []),
];

/** What is known of a match, one part at a time. */
export function MatchDetails({ match }: { match: FixtureDetailDto }) {
  const { t } = useTranslation();
  const [chosen, setChosen] = useState<Tab | null>(null);
  const tabs = tabsOf(match);
  // The choice is looked up among the tabs offered now, so one that has gone gives way to the
  // first without a reset of the state. If lineups was chosen but only stats and h2h are left,
  // stats is shown. The initial null finds nothing either, and also ends at the first tab.
  const tab = tabs.find((offered) => offered === chosen) ?? tabs[0];
  // Without tabs, a race of the f1 kind leaves the place blank, and other sports say that there is
  // no data.
  if (!tab)
    return canonicalSport(match.sport) === 'f1' ? null : (
      <Text style={styles.none}>{t('matchday.noData')}</Text>
    );
  return (
    <View>
      <Chips
        items={tabs.map((key) => ({ key, label: t(`matchday.tab_${key}`) }))}
        selectedKey={tab}
        onSelect={(key) => setChosen(key as Tab)}
      />
      <View style={styles.panel}>
        <Panel match={match} tab={tab} />
      </View>
    </View>
  );
}

function Panel({ match, tab }: { match: FixtureDetailDto; tab: Tab }) {
  const { t } = useTranslation();
  const nothing = <Text style={text.small}>{t('matchday.noData')}</Text>;
  const { events, statistics, lineups, h2h, highlightUrl } = match;
  switch (tab) {
    case 'timeline':
      return events.length > 0 ? <Timeline events={events} /> : nothing;
    case 'stats':
      return Object.keys(statistics).length > 0 ? <Statistics statistics={statistics} /> : nothing;
    case 'lineups':
      // One side's lineup is enough to show the part.
      return lineups.home || lineups.away ? <Lineups match={match} /> : nothing;
    case 'h2h':
      return h2h.length > 0 ? <Meetings match={match} /> : nothing;
    case 'highlights':
      // The assertion holds because tabsOf offers highlights only when highlightUrl is truthy, and
      // the tab always comes from that list.
      return <Button label={t('matchday.watchHighlights')} onPress={() => openUrl(highlightUrl!)} />;
  }
}

const styles = StyleSheet.create({
  none: { ...text.small, margin: space.md },
  panel: { minHeight: 120, paddingTop: space.sm, paddingHorizontal: space.md },
});
