import type { TraktScrobbleReq } from '@/api/contracts/integrations';
import { refreshWatched } from '@/data/watched';
import {
  reportChannel,
  reportProgress,
  scrobble as sendScrobble,
  watchTargetOf,
} from '@/playback/watchReports';
import { currentChannel, currentItem, timers, usePlayer, useProgress } from './playerStore';

const PROGRESS_MS = 20_000;
/** A channel that is only passed by isn't one that was watched. */
const HISTORY_MS = 3000;

/** Sent by this player; its end waits for them. */
let reports: Promise<void>[] = [];
let startedRef: string | undefined;

const target = () => watchTargetOf(currentItem(usePlayer.getState())?.canonicalRef ?? '');

export function saveProgress() {
  const watched = target();
  const { positionSec, durationSec } = useProgress.getState();
  const report = watched && reportProgress(watched, positionSec, durationSec);
  if (report) reports.push(report);
}

/** While a film plays. Each start begins a new interval. */
export function saveProgressRegularly() {
  timers.progress.start(PROGRESS_MS, () => {
    saveProgress();
    saveProgressRegularly();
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
  if (sent.length === 0) return;
  await Promise.all(sent);
  void refreshWatched();
}
