import type { FixtureDetailDto, StandingRowDto } from '@/api/contracts/sports';

type Sides = Pick<FixtureDetailDto, 'homeTeam' | 'awayTeam' | 'homeTeamId' | 'awayTeamId'>;

/** Sources differ in how they write a team, and some know only its name. */
export function isInMatch({ team, teamId }: StandingRowDto, match: Sides): boolean {
  if (teamId && (teamId === match.homeTeamId || teamId === match.awayTeamId)) return true;
  return [match.homeTeam, match.awayTeam].some((name) => plain(name) === plain(team));
}

const plain = (name: string) => name.trim().toLowerCase();

const MAX_ROWS = 3;

/** Both sides of a match under the leader; without them the top of the table. */
export function tablePreview(rows: readonly StandingRowDto[], match: Sides): StandingRowDto[] {
  const sides = rows.filter((row) => isInMatch(row, match));
  const shown = (sides.length > 0 ? sides : rows).slice(0, 2);
  return [...new Set([...rows.slice(0, 1), ...shown])].slice(0, MAX_ROWS);
}

const goalDifference = ({ gd }: StandingRowDto) => (gd > 0 ? `+${gd}` : `${gd}`);

type Column = { labelKey: string; textOf: (row: StandingRowDto) => string };

/** What a table tells of each team after its place and its name. */
export const STANDING_COLUMNS: readonly Column[] = [
  { labelKey: 'matchday.thPlayed', textOf: ({ played }) => `${played}` },
  { labelKey: 'matchday.thWin', textOf: ({ win }) => `${win}` },
  { labelKey: 'matchday.thDraw', textOf: ({ draw }) => `${draw}` },
  { labelKey: 'matchday.thLoss', textOf: ({ loss }) => `${loss}` },
  { labelKey: 'matchday.thGd', textOf: goalDifference },
  { labelKey: 'matchday.thPoints', textOf: ({ points }) => `${points}` },
];
