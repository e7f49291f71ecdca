/*
 * Checks what a viewer can do with a programme, against a fixed moment instead of the real clock.
 * The first table builds programmes by how many days ago they ended and asks `canCatchup`; the
 * second places them by minutes around that moment and asks `programmeState`, which itself relies
 * on `canCatchup` once a programme has ended.
 */
import { expect, test } from 'vitest';
import type { ChannelDto } from '@/api/contracts/catalog';
import { canCatchup, epgRefOf, programmeState } from './programmes';

const NOW = Date.parse('2026-03-10T12:00:00Z');
/**
 * The start lies a minute before the given number of days, so three days ago against a depth of 3
 * is just out of reach. With 0 days the stop falls a minute after `NOW`, which makes the programme
 * still running.
 */
const endedDaysAgo = (days: number, archived?: boolean) => ({
  channelExtId: '1',
  title: 'News',
  description: null,
  start: new Date(NOW - days * 86_400_000 - 60_000).toISOString(),
  stop: new Date(NOW - days * 86_400_000 + (days === 0 ? 60_000 : 0)).toISOString(),
  archived,
});

test.each([
  { name: 'still on', channel: { tvArchive: true }, programme: endedDaysAgo(0, true), can: false },
  { name: 'the guide says no', channel: { tvArchive: true }, programme: endedDaysAgo(1, false), can: false },
  { name: 'the guide says yes', channel: {}, programme: endedDaysAgo(9, true), can: true },
  { name: 'no archive', channel: {}, programme: endedDaysAgo(1), can: false },
  {
    name: 'an archive of unknown depth',
    channel: { tvArchive: true },
    programme: endedDaysAgo(9),
    can: true,
  },
  {
    name: 'within its depth',
    channel: { tvArchive: true, tvArchiveDuration: 3 },
    programme: endedDaysAgo(2),
    can: true,
  },
  {
    name: 'a minute too old',
    channel: { tvArchive: true, tvArchiveDuration: 3 },
    programme: endedDaysAgo(3),
    can: false,
  },
])('a programme can be replayed: $name', ({ channel, programme, can }) => {
  expect(canCatchup(channel, programme, NOW)).toBe(can);
});

// The bounds count: a stop exactly at `NOW` is over, a start exactly at `NOW` is live.
test.each([
  { runs: [-60, -30], archived: false, state: 'over' },
  { runs: [-60, -30], archived: true, state: 'replay' },
  { runs: [-30, 0], archived: false, state: 'over' },
  { runs: [0, 30], archived: true, state: 'live' },
  { runs: [30, 60], state: 'future' },
  { runs: [60, 90], state: 'reminded' },
])('from minute $runs.0 to $runs.1 (archived: $archived) it is $state', ({ runs, archived, state }) => {
  const at = (minute: number) => new Date(NOW + minute * 60_000).toISOString();
  const [start, stop] = [at(runs[0]!), at(runs[1]!)];
  const programme = { channelExtId: '1', title: 'News', description: null, start, stop, archived };
  const channel = { playlistId: 'p', extId: '1' } as ChannelDto;
  // The one reminder is for minute 60, so a start at minute 30 stays `future`.
  expect(programmeState(channel, programme, NOW, new Set([epgRefOf(channel, at(60))]))).toBe(state);
});
