import { useEffect, useMemo } from 'react';
import { create } from 'zustand';
import { useShallow } from 'zustand/react/shallow';
import { api } from '@/api/api';
import type { FixtureCardDto } from '@/api/contracts/sports';
import { isWsLinked, setSportsLiveWanted, startWsClient } from '@/api/ws';
import { oneAtATime } from '@/app/oneAtATime';
import { refetchMarked } from '@/app/queryClient';
import { isAppActive, onAppStateChange } from '@/native/appState';
import { isCalledOff, isLive, isOver } from './sports';

/** The matches with their newest score, redrawn only when one of these changes. */
export function useLiveFixtures(fixtures: readonly FixtureCardDto[]): readonly FixtureCardDto[] {
  useInterest(fixtures.map(({ id }) => id).join('|'));
  const patches = useLivePatches(useShallow((state) => fixtures.map(({ id }) => state[id])));
  const current = useMemo(() => {
    const merged = fixtures.map((fixture, i) => withPatch(fixture, patches[i]));
    return merged.some((fixture, i) => fixture !== fixtures[i]) ? merged : fixtures;
  }, [fixtures, patches]);
  useNewLists(fixtures, current);
  return current;
}

export function useLiveFixture<Fixture extends FixtureCardDto>(fixture: Fixture | null): Fixture | null {
  useInterest(fixture?.id ?? '');
  const patch = useLivePatches((state) => (fixture ? state[fixture.id] : undefined));
  const current = useMemo(() => fixture && withPatch(fixture, patch), [fixture, patch]);
  useNewLists(fixture ? [fixture] : [], current ? [current] : []);
  return current;
}

/** What has begun, ended or been called off since it was told stands elsewhere in the lists, and counts in others. */
function useNewLists(told: readonly FixtureCardDto[], current: readonly FixtureCardDto[]) {
  const stageOf = (fixture: FixtureCardDto) => isLive(fixture) || fixture.state;
  const moved = told.filter((fixture, i) => stageOf(fixture) !== stageOf(current[i]!));
  const ids = moved.map(({ id }) => id).join('|');
  useEffect(() => {
    if (ids) refetchLists();
  }, [ids]);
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
const LISTS_REST_MS = 20_000;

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
  if (!patch || (isOver(fixture) && !isOver(patch)) || isSame(patchOf(fixture), patch)) return fixture;
  const known = merged.get(fixture);
  if (known?.patch === patch) return known.fixture as Fixture;
  const current = { ...fixture, ...patch };
  merged.set(fixture, { patch, fixture: current });
  return current;
}

/** While its own score stands still, a match stays the same object, and its card isn't drawn again. */
const merged = new WeakMap<FixtureCardDto, { patch: LiveFixturePatch; fixture: FixtureCardDto }>();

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
    onReady: () => poll(),
    onScore: ({ fixture }) => applyLiveFixtures([fixture]),
  });
  const pollTimer = setInterval(() => {
    if (!isWsLinked() && isAppActive()) poll();
  }, POLL_MS);
  const releaseAppState = onAppStateChange((active) => {
    if (!active) {
      awaySince ??= Date.now();
      return;
    }
    poll();
    if (awaySince !== null && Date.now() - awaySince >= LONG_AWAY_MS) refetchLists();
    awaySince = null;
  });
  stopEngine = () => {
    setSportsLiveWanted(false);
    releaseSocket();
    clearInterval(pollTimer);
    releaseAppState();
  };
  poll();
}

/** A screen often opens as another closes. */
function stopEngineSoon() {
  clearTimeout(stopTimer);
  stopTimer = setTimeout(() => {
    stopEngine?.();
    stopEngine = undefined;
  }, STOP_AFTER_MS);
}

const poll = oneAtATime(async () => {
  if (interest.size === 0) return;
  const sentAt = Date.now();
  try {
    const live = await api.sports.live();
    applyLiveFixtures(live);
    dropEnded(new Set(live.map(({ id }) => id)), sentAt);
  } catch {
    // The next poll comes by itself.
  }
});

/** Many matches end together, and each would ask for all lists again. */
const refetchLists = oneAtATime(() => refetchMarked('listsMatches'), LISTS_REST_MS);

/**
 * The live list never names a match that has ended, so one that it lacks isn't running any more. One that was
 * called off may have a new date.
 */
function dropEnded(liveIds: ReadonlySet<string>, sentAt: number) {
  const patches = useLivePatches.getState();
  const hasEnded = ([id, patch]: [string, LiveFixturePatch]) =>
    (isLive(patch) || isCalledOff(patch)) && !liveIds.has(id) && (confirmedAt.get(id) ?? 0) < sentAt;
  const rest = Object.entries(patches).filter((entry) => !hasEnded(entry));
  if (rest.length === Object.keys(patches).length) return;
  useLivePatches.setState(Object.fromEntries(rest), true);
  refetchLists();
}
