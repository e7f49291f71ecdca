/*
 * Turns the raw statistics of a match into labels, printable values, percentage shares and a short
 * pick, matching names by their lowercase letters and digits alone.
 */
import type { TFunction } from 'i18next';
import type { FixtureDetailDto } from '@/api/contracts/sports';

export type Statistics = FixtureDetailDto['statistics'];
type Value = Statistics[string]['home'];

const codeOf = (name: string) => name.toLowerCase().replace(/[^a-z0-9]/g, '');

export const statLabel = (name: string, t: TFunction): string =>
  t(`matchday.stat_${codeOf(name)}`, { defaultValue: name });

export const statText = (value: Value | undefined) => (value == null || value === '' ? '–' : `${value}`);

/** Each side's part of the whole in percent; both have `whenNone` where there is nothing to compare. */
export function statShares(
  { home, away }: Statistics[string],
  whenNone = 50,
): { home: number; away: number } {
  const [a, b] = [numberOf(home), numberOf(away)];
  const sum = a + b;
  return sum > 0 ? { home: (100 * a) / sum, away: (100 * b) / sum } : { home: whenNone, away: whenNone };
}

/**
 * Parsing stops where the number ends, so "55%" counts as 55; null gives NaN, which becomes 0.
 */
const numberOf = (value: Value) => Number.parseFloat(`${value}`) || 0;

const TOLD_FIRST = [
  'ballpossession',
  'expectedgoalsxg',
  'expectedgoals',
  'xg',
  'shotsongoal',
  'totalshots',
  'cornerkicks',
  'saves',
];
const MAX_PICKED = 4;

/** The names of the few statistics that tell most. */
export function pickStats(statistics: Statistics): string[] {
  const names = Object.keys(statistics);
  // Keeps the order of the codes, not of the source; a code without a match yields an empty array,
  // which flatMap drops. The other names then fill up what room is left.
  const first = TOLD_FIRST.flatMap((code) => names.find((name) => codeOf(name) === code) ?? []);
  return [...new Set([...first, ...names])].slice(0, MAX_PICKED);
}
