import type { TraktScrobbleReq } from '@/api/contracts/integrations';
import { keepPlace, type Place, sendPlace } from '@/data/keptPlaces';
import { refreshWatched } from '@/data/watched';
import { placeOf, reportChannel, scrobble as sendScrobble, watchTargetOf } from '@/playback/watchReports';
import { currentChannel, currentItem, timers, usePlayer, useProgress } from './playerStore';

const KEPT_MS = 5000;
/** Every so many times the place is also sent. */
const TIMES_PER_REPORT = 4;
/** A channel that is only passed by isn't one that was watched. */
const HISTORY_MS = 3000;
/** Nor does an episode that was only looked into lose the place that it had. */
const LOOK_SEC = 30;

/** Sent by this player; its end waits for them. */
let reports: Promise<void>[] = [];
let startedRef: string | undefined;
let lastPlace: Place | null = null;
let isPassedOver = false;

/** Another episode has begun, and perhaps only on the way to the next. */
export function passOver() {
  isPassedOver = true;
}

const target = () => watchTargetOf(currentItem(usePlayer.getState())?.canonicalRef ?? '');

/** A film that stands keeps the time of its pause: somebody may have gone on with it elsewhere since. */
function currentPlace() {
  const item = currentItem(usePlayer.getState());
  const { positionSec, durationSec } = useProgress.getState();
  if (durationSec > 0 && positionSec >= Math.min(LOOK_SEC, durationSec)) isPassedOver = false;
  if (isPassedOver) return null;
  const place = item && placeOf(item, positionSec, durationSec);
  const hasMoved =
    place?.canonicalRef !== lastPlace?.canonicalRef || place?.positionSec !== lastPlace?.positionSec;
  if (hasMoved) lastPlace = place;
  return lastPlace;
}

export function saveProgress() {
  const place = currentPlace();
  if (place) reports.push(sendPlace(place));
}

/** While a film plays. Each start begins a new interval. */
export function saveProgressRegularly(times = 1) {
  timers.progress.start(KEPT_MS, () => {
    const place = currentPlace();
    if (times % TIMES_PER_REPORT === 0) saveProgress();
    else if (place) void keepPlace(place);
    saveProgressRegularly(times + 1);
  });
}

export function scrobble(action: TraktScrobbleReq['action']) {
  const watched = target();
  const { positionSec, durationSec } = useProgress.getState();
  if (watched) sendScrobble(action, watched, positionSec, durationSec);
}

/** Once for each item, when its length is known. */
export function scrobbleFirstStart() {
  const ref = currentItem(usePlayer.getState())?.canonicalRef;
  if (!ref || ref === startedRef || useProgress.getState().durationSec <= 0) return;
  startedRef = ref;
  scrobble('start');
}

export function reportChannelSoon() {
  timers.history.start(HISTORY_MS, () => {
    const channel = currentChannel(usePlayer.getState());
    if (channel) reports.push(reportChannel(channel));
  });
}

/** The last word on what was watched; then the home shows it. */
export async function endReports() {
  saveProgress();
  scrobble('stop');
  const sent = reports;
  reports = [];
  startedRef = undefined;
  lastPlace = null;
  isPassedOver = false;
  if (sent.length === 0) return;
  await Promise.all(sent);
  void refreshWatched();
}
