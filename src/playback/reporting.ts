import type { TraktScrobbleReq } from '@/api/contracts/integrations';
import { isOwnerNow, keepPlace, type Place, sendPlace } from '@/data/keptPlaces';
import { WATCHED_PERCENT } from '@/data/titles/nextUp';
import { refreshWatched } from '@/data/watched';
import { currentItem, type Player } from './playerState';
import { placeOf, reportChannel, scrobble as sendScrobble, watchTargetOf } from './watchReports';

const KEPT_MS = 5000;
/** A channel that is only passed by isn't one that was watched. */
const HISTORY_MS = 3000;
/** Nor does an episode that was only looked into lose the place that it had, or take over its series. */
const LOOK_SEC = 30;

/** What a player has told of what is watched. */
export type Reports = {
  /** Its end waits for them. */
  sent: Promise<void>[];
  startedRef: string | undefined;
  lastAction: TraktScrobbleReq['action'] | null;
  lastPlace: Place | null;
  /** Where an episode has begun that is perhaps the wrong one, or only on the way to the next. */
  lookedIntoAtSec: number | null;
};

export const newReports = (): Reports => ({
  sent: [],
  startedRef: undefined,
  lastAction: null,
  lastPlace: null,
  lookedIntoAtSec: null,
});

const target = ({ state }: Player) => watchTargetOf(currentItem(state.getState())?.canonicalRef ?? '');

/** Before it has played from there. */
export function noteBeginning(player: Player, startSec: number) {
  player.reports.lookedIntoAtSec = target(player)?.kind === 'episode' ? startSec : null;
}

function isOnlyLookedInto({ reports, progress }: Player): boolean {
  if (reports.lookedIntoAtSec === null) return false;
  const { positionSec, durationSec } = progress.getState();
  // Before its first picture, one that goes on at 10:00 is at 0.
  const hasGoneOn = positionSec > 0 && Math.abs(positionSec - reports.lookedIntoAtSec) >= LOOK_SEC;
  const isOver = durationSec > 0 && positionSec >= (durationSec * WATCHED_PERCENT) / 100;
  if (hasGoneOn || isOver) reports.lookedIntoAtSec = null;
  return reports.lookedIntoAtSec !== null;
}

/** A film that stands keeps the time of its pause: somebody may have gone on with it elsewhere since. */
function currentPlace(player: Player) {
  if (isOnlyLookedInto(player)) return null;
  const { reports, progress, state } = player;
  const item = currentItem(state.getState());
  const { positionSec, durationSec } = progress.getState();
  const place = item && placeOf(item, positionSec, durationSec);
  const { lastPlace } = reports;
  const hasMoved =
    place?.canonicalRef !== lastPlace?.canonicalRef || place?.positionSec !== lastPlace?.positionSec;
  if (hasMoved) reports.lastPlace = place;
  return reports.lastPlace;
}

export function saveProgress(player: Player) {
  const place = currentPlace(player);
  if (place) player.reports.sent.push(sendPlace(place, player.owner));
}

/** While a film plays: kept here often, and sent now and then. Each start begins a new interval. */
export function saveProgressRegularly(player: Player, keptForMs = KEPT_MS) {
  player.timers.place.start(KEPT_MS, () => {
    const isDue = keptForMs >= player.habits.reportMs;
    const place = currentPlace(player);
    if (isDue) saveProgress(player);
    else if (place) void keepPlace(place, player.owner);
    saveProgressRegularly(player, isDue ? KEPT_MS : keptForMs + KEPT_MS);
  });
}

export function scrobble(player: Player, action: TraktScrobbleReq['action']) {
  if (!isOwnerNow(player.owner)) return; // it would be another one's Trakt
  if (isOnlyLookedInto(player)) return; // Trakt would bring the place back
  const { reports, progress } = player;
  const watched = target(player);
  const { positionSec, durationSec } = progress.getState();
  const isToldAgain = action === 'stop' && reports.lastAction === 'stop';
  if (watched && !isToldAgain) sendScrobble(action, watched, positionSec, durationSec);
  reports.lastAction = action;
}

/** The picture stands, or goes on. */
export function notePause(player: Player, isPaused: boolean) {
  player.state.setState({ isPaused });
  if (isPaused) {
    player.timers.place.stop();
    saveProgress(player);
  } else saveProgressRegularly(player);
  scrobble(player, isPaused ? 'pause' : 'start');
}

/** Once for each item, when its length is known. */
export function scrobbleFirstStart(player: Player) {
  const { state, progress, reports } = player;
  const ref = currentItem(state.getState())?.canonicalRef;
  if (!ref || ref === reports.startedRef || progress.getState().durationSec <= 0) return;
  if (isOnlyLookedInto(player)) return;
  reports.startedRef = ref;
  scrobble(player, 'start');
}

export function reportChannelSoon({ habits, timers, state, reports }: Player) {
  if (!habits.remembersChannels) return;
  timers.history.start(HISTORY_MS, () => {
    const { channel } = state.getState();
    if (channel) reports.sent.push(reportChannel(channel));
  });
}

/** The last word on what was watched. */
export function endReports(player: Player) {
  void showPlace(player);
  scrobble(player, 'stop');
}

/** The pages show how far it is. */
export async function showPlace(player: Player) {
  saveProgress(player);
  const { sent } = player.reports;
  if (sent.length === 0) return;
  await Promise.all(sent);
  void refreshWatched();
}
