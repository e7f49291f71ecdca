import { useEffect, useMemo } from 'react';
import { create } from 'zustand';
import { useShallow } from 'zustand/react/shallow';
import { api } from '@/api/api';
import type { FixtureCardDto } from '@/api/contracts/sports';
import { isWsLinked, setSportsLiveWanted, startWsClient } from '@/api/ws';
import { refetchMarked } from '@/app/queryClient';
import { isAppActive, onAppStateChange } from '@/native/appState';

/** The matches with their newest score, redrawn only when one of these changes. */
export function useLiveFixtures(fixtures: readonly FixtureCardDto[]): readonly FixtureCardDto[] {
  useInterest(fixtures.map(({ id }) => id).join('|'));
  const patches = useLivePatches(useShallow((state) => fixtures.map(({ id }) => state[id])));
  return useMemo(() => {
    const merged = fixtures.map((fixture, i) => withPatch(fixture, patches[i]));
    return merged.some((fixture, i) => fixture !== fixtures[i]) ? merged : fixtures;
  }, [fixtures, patches]);
}

export function useLiveFixture<Fixture extends FixtureCardDto>(fixture: Fixture | null): Fixture | null {
  useInterest(fixture?.id ?? '');
  const patch = useLivePatches((state) => (fixture ? state[fixture.id] : undefined));
  return useMemo(() => fixture && withPatch(fixture, patch), [fixture, patch]);
}

/** Takes in fresh scores; those of matches that no screen has shown are left out. */
export function applyLiveFixtures(fixtures: readonly FixtureCardDto[]) {
  const known = useLivePatches.getState();
  const changed: Record<string, LiveFixturePatch> = {};
  for (const fixture of fixtures) {
    const { id } = fixture;
    if (!interest.has(id) && !known[id]) continue;
    confirmedAt.set(id, Date.now());
    const patch = patchOf(fixture);
    if (!known[id] || !isSame(known[id], patch)) changed[id] = patch;
  }
  if (Object.keys(changed).length > 0)
    useLivePatches.setState(withoutForgotten({ ...known, ...changed }), true);
}

const POLL_MS = 45_000;
const STOP_AFTER_MS = 10_000;
const LONG_AWAY_MS = 60_000;
const PATCH_LIFE_MS = 3 * 3_600_000;
const PATCHES_KEPT = 64;

const SCORE_FIELDS = [
  'state',
  'minute',
  'minuteExtra',
  'statusText',
  'scoreHome',
  'scoreAway',
  'startUtc',
] as const;
type LiveFixturePatch = Pick<FixtureCardDto, (typeof SCORE_FIELDS)[number]>;

const isOver = ({ state }: Pick<FixtureCardDto, 'state'>) =>
  state === 'FT' || state === 'CANC' || state === 'POSTP';
const isRunning = ({ state }: Pick<FixtureCardDto, 'state'>) => state === 'LIVE' || state === 'HT';

/** What the socket and the polls said last of each match. Outlives the screens that showed it. */
const useLivePatches = create<Record<string, LiveFixturePatch>>(() => ({}));
/** Apart from the patches, so that an unchanged score wakes nobody. */
const confirmedAt = new Map<string, number>();
/** How many mounted screens show each match. */
const interest = new Map<string, number>();

const patchOf = (fixture: FixtureCardDto): LiveFixturePatch => ({
  state: fixture.state,
  minute: fixture.minute,
  minuteExtra: fixture.minuteExtra ?? null,
  statusText: fixture.statusText ?? null,
  scoreHome: fixture.scoreHome,
  scoreAway: fixture.scoreAway,
  startUtc: fixture.startUtc,
});

const isSame = (a: LiveFixturePatch, b: LiveFixturePatch) =>
  SCORE_FIELDS.every((field) => a[field] === b[field]);

function withPatch<Fixture extends FixtureCardDto>(
  fixture: Fixture,
  patch: LiveFixturePatch | undefined,
): Fixture {
  // The last frame of a match can get lost, but a list that says it has ended is right.
  if (!patch || (isOver(fixture) && isRunning(patch)) || isSame(patchOf(fixture), patch)) return fixture;
  return { ...fixture, ...patch };
}

function withoutForgotten(patches: Record<string, LiveFixturePatch>) {
  const ids = Object.keys(patches);
  if (ids.length < PATCHES_KEPT) return patches;
  const isKept = (id: string) => interest.has(id) || Date.now() - (confirmedAt.get(id) ?? 0) <= PATCH_LIFE_MS;
  return Object.fromEntries(Object.entries(patches).filter(([id]) => isKept(id)));
}

function useInterest(ids: string) {
  useEffect(() => {
    const held = ids ? ids.split('|') : [];
    for (const id of held) interest.set(id, (interest.get(id) ?? 0) + 1);
    if (interest.size > 0) startEngine();
    return () => {
      for (const id of held) {
        const others = interest.get(id)! - 1;
        if (others > 0) interest.set(id, others);
        else interest.delete(id);
      }
      if (interest.size === 0) stopEngineSoon();
    };
  }, [ids]);
}

let stopEngine: (() => void) | undefined;
let stopTimer: ReturnType<typeof setTimeout> | undefined;

function startEngine() {
  clearTimeout(stopTimer);
  if (stopEngine) return;
  let awaySince = isAppActive() ? null : Date.now();
  setSportsLiveWanted(true);
  const releaseSocket = startWsClient({
    // A short gap may have swallowed a match's last frame.
    onReady: () => void poll(),
    onScore: ({ fixture }) => {
      const known = useLivePatches.getState()[fixture.id];
      applyLiveFixtures([fixture]);
      if (isOver(fixture) && known && known.state !== fixture.state) void refetchMarked('listsMatches');
    },
  });
  const pollTimer = setInterval(() => {
    if (!isWsLinked() && isAppActive()) void poll();
  }, POLL_MS);
  const releaseAppState = onAppStateChange((active) => {
    if (!active) {
      awaySince ??= Date.now();
      return;
    }
    void poll();
    if (awaySince !== null && Date.now() - awaySince >= LONG_AWAY_MS) void refetchMarked('listsMatches');
    awaySince = null;
  });
  stopEngine = () => {
    setSportsLiveWanted(false);
    releaseSocket();
    clearInterval(pollTimer);
    releaseAppState();
  };
  void poll();
}

/** A screen often opens as another closes. */
function stopEngineSoon() {
  clearTimeout(stopTimer);
  stopTimer = setTimeout(() => {
    stopEngine?.();
    stopEngine = undefined;
  }, STOP_AFTER_MS);
}

let polling = false;
let pollAgain = false;

/** One at a time. An answer on its way can be older than what a later call wants to know. */
async function poll() {
  pollAgain = polling;
  if (polling || interest.size === 0) return;
  polling = true;
  const sentAt = Date.now();
  try {
    const live = await api.sports.live();
    applyLiveFixtures(live);
    dropEnded(new Set(live.map(({ id }) => id)), sentAt);
  } catch {
    // The next poll comes by itself.
  } finally {
    polling = false;
    if (pollAgain) void poll();
  }
}

/** The live list never names a match that has ended, so one that it lacks isn't running any more. */
function dropEnded(liveIds: ReadonlySet<string>, sentAt: number) {
  const patches = useLivePatches.getState();
  const hasEnded = ([id, patch]: [string, LiveFixturePatch]) =>
    isRunning(patch) && !liveIds.has(id) && (confirmedAt.get(id) ?? 0) < sentAt;
  const rest = Object.entries(patches).filter((entry) => !hasEnded(entry));
  if (rest.length === Object.keys(patches).length) return;
  useLivePatches.setState(Object.fromEntries(rest), true);
  void refetchMarked('listsMatches');
}
