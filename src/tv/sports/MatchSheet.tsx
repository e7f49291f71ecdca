/*
 * Shows one part of a match in full, inside a common sheet frame. The match handed over when the
 * sheet opens is the starting point; the same hook the page uses then supplies the current one,
 * and the chosen part is drawn from that. Each part picks its own title and list.
 */
import { useTranslation } from 'react-i18next';
import type { FixtureDetailDto } from '@/api/contracts/sports';
import type { InfoCardId } from '@/data/sports/infoCards';
import { eventsOf, useMatch, useSessions } from '@/data/sports/match';
import { isInMatch } from '@/data/sports/standings';
import { FocusList } from '@/native/list/FocusList';
import { openPage } from '@/tv/shell/shell';
import { tvMetrics } from '@/tv/ui/theme';
import { EventList } from './EventList';
import { Lineups } from './Lineups';
import { drawMatchCard, MATCH_CARD } from './MatchCard';
import { SheetFrame } from './SheetFrame';
import { StandingsTable } from './StandingsTable';
import { StatList } from './StatList';

/**
 * The three ids left out are handled elsewhere by the page: two have sheets of their own, and the
 * summary opens a video or link.
 */
type Part = Exclude<InfoCardId, 'summary' | 'library' | 'official'>;

/** The whole of what a card of the match's page has begun to tell, kept up to date. */
export function MatchSheet({ match: opened, part }: { match: FixtureDetailDto; part: Part }) {
  const { t } = useTranslation();
  // While the hook has no match to give, the one passed in is drawn, so the sheet has content from
  // its first render.
  const match = useMatch(opened).match ?? opened;
  // Needed by one part only, but called ahead of the switch, because hooks must run in the same
  // order on every render.
  const sessions = useSessions(match);
  switch (part) {
    case 'detail':
      return (
        <SheetFrame title={t('matchday.cardDetail')} match={match}>
          <EventList events={eventsOf(match)} />
        </SheetFrame>
      );
    case 'stats':
      return (
        <SheetFrame title={t('matchday.tab_stats')} match={match}>
          <StatList statistics={match.statistics} />
        </SheetFrame>
      );
    case 'lineups':
      return (
        <SheetFrame title={t('matchday.tab_lineups')} match={match}>
          <Lineups {...match.lineups} />
        </SheetFrame>
      );
    // Missing standings become an empty table. The rows that belong to this match are marked by a
    // test against the current match.
    case 'standings':
      return (
        <SheetFrame title={t('matchday.tab_standings')} note={match.leagueName}>
          <StandingsTable
            hasTVPreferredFocus
            rows={match.standings ?? []}
            isMarked={(row) => isInMatch(row, match)}
          />
        </SheetFrame>
      );
    // Cards stand three to a line, and a line is 140 + 10 = 150 high, which leaves 10 between
    // them. The index of a selection points into the same array the list was given.
    case 'sessions':
      return (
        <SheetFrame title={t('matchday.upcomingSessions')} note={match.leagueName}>
          <FocusList
            hasTVPreferredFocus
            columns={3}
            items={sessions}
            lineSize={MATCH_CARD.height + 10}
            drawItem={drawMatchCard}
            onItemSelect={({ index }) => openPage('fixture', { fixture: sessions[index]! })}
            style={{ flex: 1, marginLeft: tvMetrics.contentLeft, overflow: 'visible' }}
            testID="sessions"
          />
        </SheetFrame>
      );
  }
}
