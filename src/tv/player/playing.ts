import type { ChannelDto } from '@/api/contracts/catalog';
import type { StreamAccess } from '@/api/contracts/playlists';
import { beginPlaybackActivity } from '@/app/playbackActivity';
import { fetchStreamAccess } from '@/data/streams/streamAccess';
import { composeStream } from '@/data/streams/streams';
import { onNetworkReturn } from '@/native/appState';
import type { FailureReason } from '@/native/video/failure';
import type { VideoEngine, VideoSource } from '@/native/video/types';
import { openSubtitles, subtitleMediaOf } from '@/playback/onlineSubtitles';
import type { TvPlaybackRequest } from '@/playback/request';
import { stopPlayback } from '@/tv/shell/shell';
import { focusTransport, showInfo } from './osdState';
import {
  currentItem,
  endPlayer,
  engine,
  isFilmLike,
  isLivePlayer,
  NEW_SOURCE,
  queueOf,
  startPlayer,
  timers,
  usePlayer,
  useProgress,
} from './playerStore';
import {
  endReports,
  passOver,
  reportChannelSoon,
  saveProgress,
  saveProgressRegularly,
  scrobble,
} from './reporting';
import { togglePause } from './seeking';

/** At most one channel in this time, however fast the keys come. */
const ZAP_GAP_MS = 220;
const COUNTDOWN_SEC = 5;
/** Behind the message a channel that broke off is tried again, and from then on at the last of these. */
const RETRY_MS = [10_000, 30_000, 60_000];

/** Returns its end. */
export function openPlayer(request: TvPlaybackRequest, stream: VideoEngine): () => void {
  const endActivity = beginPlaybackActivity();
  const stopWaiting = onNetworkReturn(retryChannel);
  lastZapAt = Number.NEGATIVE_INFINITY;
  if (request.type === 'live') {
    const { channels, index, label = null, streamAccess } = request;
    accounts = new Map([[streamAccess.playlistId, streamAccess]]);
    startPlayer(stream, { request, ringLabel: label });
    tune(channels, index);
    showInfo();
  } else {
    const { queue, queueIndex = 0, url, fallbackUrl, startPositionSec } = request;
    const last = Math.max(0, (queue?.length ?? 0) - 1);
    startPlayer(stream, { request, queueIndex: Math.min(Math.max(0, queueIndex), last) });
    load({ url, isLive: false, startPositionSec }, fallbackUrl);
    findSubtitles();
    saveProgressRegularly();
    focusTransport();
  }
  return () => {
    latestLoad += 1;
    stopWaiting();
    openSubtitles(null);
    endActivity();
    void endReports();
    endPlayer();
  };
}

/** Plays a channel of a list, which zapping then goes through. The list is a ring. */
export function tune(
  ring: readonly ChannelDto[],
  index: number,
  ringLabel: string | null = usePlayer.getState().ringLabel,
) {
  const ringIndex = ((index % ring.length) + ring.length) % ring.length || 0;
  usePlayer.setState({ ...NEW_SOURCE, ring, ringIndex, ringLabel });
  resetProgress();
  reportChannelSoon();
  loadChannel(ring[ringIndex]);
}

/** A ring can have channels of several playlists, and each playlist has an account of its own. */
function loadChannel(channel: ChannelDto | undefined, isRetry = false) {
  const account = accounts.get(channel?.playlistId ?? '') ?? null;
  if (!channel || account || channel.streamUrl) {
    // Without an address it fails like any that can't be opened, and the former channel ends.
    const url = (channel && composeStream(account, 'live', channel)?.url) ?? '';
    return load({ url, isLive: true, isRetry });
  }
  engine.stop();
  const ours = ++latestLoad;
  fetchStreamAccess(channel.playlistId).then(
    (access) => {
      accounts.set(channel.playlistId, access);
      if (ours === latestLoad) loadChannel(channel, isRetry);
    },
    () => ours === latestLoad && fail('broken'),
  );
}

let accounts = new Map<string, StreamAccess>();

/** `otherUrl` is tried once, when the first address fails. */
export function load(source: VideoSource, otherUrl: string | null = null) {
  order = { source, otherUrl };
  open(source, otherUrl);
}

function open(source: VideoSource, otherUrl: string | null) {
  latestLoad += 1;
  fallbackUrl = otherUrl;
  engine.load(source);
}

/** What waits for an answer is dropped once something else plays. */
let latestLoad = 0;
let fallbackUrl: string | null = null;
let order: { source: VideoSource; otherUrl: string | null };

/** Where a film goes on: from its start while nothing of it has played. */
const placeSec = () => useProgress.getState().positionSec || order.source.startPositionSec;

/** The stream can't be played. */
export function handleFailure(reason: FailureReason) {
  if (!fallbackUrl || reason === 'replaced') return fail(reason);
  open({ url: fallbackUrl, isLive: false, startPositionSec: placeSec() }, null);
}

function fail(reason: FailureReason) {
  const state = usePlayer.getState();
  const isFilm = isFilmLike(state);
  const errorKey = reason === 'replaced' ? 'player.replaced' : 'player.errorGeneric';
  usePlayer.setState({ errorKey, isBuffering: false, isPaused: isFilm });
  timers.progress.stop();
  if (isFilm || reason !== 'broken' || state.missing?.picture) return;
  retries = state.errorKey ? retries + 1 : 0;
  brokenLoad = latestLoad;
  timers.retry.start(RETRY_MS[retries] ?? RETRY_MS.at(-1)!, retryChannel);
}

/** Of the same channel, one after the other. */
let retries = 0;
let brokenLoad = -1;

/** The message stays until there is a picture. */
function retryChannel() {
  const { ring, ringIndex } = usePlayer.getState();
  if (brokenLoad === latestLoad) loadChannel(ring[ringIndex], true);
}

/** Play on a film that has failed tries it again at its place. */
export function playOrPause() {
  const { errorKey, replay } = usePlayer.getState();
  if (!errorKey) return togglePause();
  usePlayer.setState({ ...NEW_SOURCE, replay });
  load({ ...order.source, startPositionSec: placeSec() }, order.otherUrl);
  saveProgressRegularly();
}

export function zap(by: -1 | 1) {
  const state = usePlayer.getState();
  if (!isLivePlayer(state) || Date.now() - lastZapAt < ZAP_GAP_MS) return;
  lastZapAt = Date.now();
  tune(state.ring, state.ringIndex + by);
  showInfo();
}

let lastZapAt = Number.NEGATIVE_INFINITY;

export function tuneByNumber(number: number) {
  const { ring } = usePlayer.getState();
  const index = ring.findIndex((channel) => channel.number === number);
  if (index < 0) return;
  tune(ring, index);
  showInfo();
}

/** To another episode. */
export function stepQueue(by: -1 | 1) {
  const state = usePlayer.getState();
  const next = state.queueIndex + by;
  if (!queueOf(state)[next]) return;
  saveProgress();
  scrobble('stop');
  playQueueItem(next);
}

/** The film or the episode has ended. */
export function finishItem() {
  const state = usePlayer.getState();
  const { durationSec, positionSec } = useProgress.getState();
  useProgress.setState({ positionSec: durationSec || positionSec });
  saveProgress();
  scrobble('stop');
  const nextIndex = state.queueIndex + 1;
  const next = queueOf(state)[nextIndex];
  if (!next || !autoplayNext) return stopPlayback();
  timers.osd.stop();
  timers.progress.stop();
  usePlayer.setState({
    isPaused: true,
    menu: null,
    isOsdVisible: false,
    zone: 'countdown',
    countdown: { nextIndex, title: next.title, secondsLeft: COUNTDOWN_SEC },
  });
  timers.countdown.start(1000, countDown);
}

/** Nothing plays on unseen. A channel gives its connection back meanwhile, a film waits for its viewer. */
export function setInFront(isInFront: boolean) {
  const state = usePlayer.getState();
  if (isLivePlayer(state) && !state.replay) {
    latestLoad += 1;
    return isInFront ? tune(state.ring, state.ringIndex) : engine.stop();
  }
  if (isInFront) return;
  if (state.countdown) return cancelCountdown();
  if (!state.isPaused) togglePause();
  usePlayer.setState({ menu: null });
  focusTransport();
}

export function cancelCountdown() {
  timers.countdown.stop();
  usePlayer.setState({ countdown: null });
  focusTransport();
}

/** The user's wish for the end of an episode; yes until it is known. */
export function setAutoplayNext(wanted: boolean) {
  autoplayNext = wanted;
}

let autoplayNext = true;

function countDown() {
  const { countdown } = usePlayer.getState();
  if (!countdown) return;
  const secondsLeft = countdown.secondsLeft - 1;
  if (secondsLeft > 0) {
    usePlayer.setState({ countdown: { ...countdown, secondsLeft } });
    return timers.countdown.start(1000, countDown);
  }
  usePlayer.setState({ countdown: null, zone: 'video' });
  playQueueItem(countdown.nextIndex);
  showInfo();
}

function playQueueItem(queueIndex: number) {
  usePlayer.setState({ ...NEW_SOURCE, queueIndex });
  resetProgress();
  passOver();
  const item = currentItem(usePlayer.getState());
  if (item) load({ url: item.url, isLive: false });
  findSubtitles();
  saveProgressRegularly();
}

function findSubtitles() {
  const item = currentItem(usePlayer.getState());
  openSubtitles(item && subtitleMediaOf(item));
}

export const resetProgress = () => useProgress.setState({ positionSec: 0, durationSec: 0, scrubSec: null });
