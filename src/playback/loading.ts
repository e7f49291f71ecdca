import type { ChannelDto } from '@/api/contracts/catalog';
import { knownStreamAccess, renewStreamAccess } from '@/data/streams/streamAccess';
import { composeStream } from '@/data/streams/streams';
import type { FailureReason } from '@/native/video/failure';
import { openSubtitles, subtitleMediaOf } from './onlineSubtitles';
import {
  currentItem,
  isFilmLike,
  type Load,
  NEW_SOURCE,
  NEW_STREAM,
  type Player,
  queueOf,
} from './playerState';
import {
  noteBeginning,
  notePause,
  reportChannelSoon,
  saveProgress,
  saveProgressRegularly,
  scrobble,
} from './reporting';
import type { ReplayPlayback, VodPlayback } from './request';

/** Behind the message a channel that broke off is tried again, and from then on at the last of these. */
const RETRY_MS = [10_000, 30_000, 60_000];

const NOWHERE = { positionSec: 0, durationSec: 0 };

/** Plays a channel of a list, which zapping then goes through. The list is a ring. */
export function tune(
  player: Player,
  ring: readonly ChannelDto[],
  index: number,
  ringLabel: string | null = player.state.getState().ringLabel,
) {
  const channel = ring[((index % ring.length) + ring.length) % ring.length] ?? null;
  player.state.setState({ ring, ringLabel, channel });
  returnToLive(player);
}

/** The next channel of the ring, or the one before. */
export function step(player: Player, by: -1 | 1) {
  const { ring, channel } = player.state.getState();
  const at = ring.findIndex(({ id }) => id === channel?.id);
  tune(player, ring, Math.max(0, at) + by);
}

/** The same list as it is now. What plays goes on. */
export function renewRing(player: Player, ring: readonly ChannelDto[]) {
  const { channel } = player.state.getState();
  player.state.setState({ ring, channel: ring.find(({ id }) => id === channel?.id) ?? channel });
}

/** To the channel that is on: from a replay, or from behind what has covered it. */
export function returnToLive(player: Player) {
  player.state.setState(NEW_SOURCE);
  player.progress.setState(NOWHERE);
  openSubtitles(player.subtitles, null);
  reportChannelSoon(player);
  loadChannel(player);
}

/** Over the channel that is on. */
export function startReplay(player: Player, { url, fallbackUrl, replay }: ReplayPlayback) {
  player.state.setState({ ...NEW_SOURCE, replay });
  player.progress.setState(NOWHERE);
  openSubtitles(player.subtitles, null);
  load(player, newLoad([url, fallbackUrl]));
}

/** Another episode. */
export function playItem(player: Player, queueIndex: number) {
  if (!queueOf(player.state.getState())[queueIndex]) return;
  saveProgress(player);
  scrobble(player, 'stop');
  player.state.setState({ ...NEW_SOURCE, queueIndex });
  player.progress.setState(NOWHERE);
  startItem(player);
}

/** The episodes around the one that plays. That keeps its name, or its place would be saved under two. */
export function joinSeries({ state }: Player, alone: VodPlayback, found: VodPlayback) {
  const { series, queue = [], queueIndex = 0 } = found;
  const playing = { ...queue[queueIndex]!, canonicalRef: alone.canonicalRef ?? '' };
  state.setState({ request: { ...alone, series, queue: queue.with(queueIndex, playing) }, queueIndex });
}

/** The film or the episode that the state names. */
export function startItem(player: Player, fallbackUrl?: string, startSec = 0) {
  const item = currentItem(player.state.getState());
  if (!item) return;
  noteBeginning(player, startSec);
  openSubtitles(player.subtitles, subtitleMediaOf(item));
  load(player, newLoad([item.url, fallbackUrl], startSec));
  saveProgressRegularly(player);
}

/** The user tries again what has failed, or what had to give way to another player: a film at its place. */
export function retry(player: Player) {
  const state = player.state.getState();
  const { replay, chosen, textOffsetMs } = state;
  player.state.setState({ ...NEW_SOURCE, replay, chosen, textOffsetMs });
  if (!isFilmLike(state)) return loadChannel(player);
  load(player, newLoad(player.load.urls, placeSec(player)));
  saveProgressRegularly(player);
}

/** Nobody asks for it: a channel that broke off comes back behind its message, which stays until there is a picture. */
export function retryBroken(player: Player) {
  if (player.load.isBroken) loadChannel(player, true);
}

/** The stream can't be played; perhaps it can from its next address. */
export function handleFailure(player: Player, reason: FailureReason) {
  const { load, state } = player;
  const { missing } = state.getState();
  if (missing?.picture) state.setState({ lacked: missing });
  // An address that isn't there now may come back, also when the other one is refused.
  const failure = reason === 'refused' && load.failure === 'broken' ? 'broken' : reason;
  const next = { ...load, at: load.at + 1, startSec: placeSec(player), failure };
  if (reason === 'replaced' || (next.at >= next.urls.length && !next.awaitsAccount))
    return giveUp(player, failure);
  open(player, next, true);
}

/** The connection ends, and nothing comes back by itself. */
export function hangUp(player: Player) {
  player.load = { ...player.load, isOpen: false, isBroken: false };
  player.timers.retry.stop();
  player.engine.stop();
  if (holder === player) holder = null;
}

/** Nothing is loaded yet. */
export const newLoad = (urls: readonly (string | undefined)[] = [], startSec?: number): Load => ({
  isLive: false,
  urls: urls.filter((url) => url !== undefined),
  at: 0,
  startSec,
  isOpen: false,
  isBroken: false,
  retries: 0,
});

/** Where a film goes on: from its start while nothing of it has played. */
export const placeSec = ({ progress, load }: Player) => progress.getState().positionSec || load.startSec;

/** At once with what is known of its account, which is asked anew behind that: it may have changed since. */
function loadChannel(player: Player, isRetry = false) {
  const { channel } = player.state.getState();
  const awaitsAccount = !!channel && !channel.streamUrl;
  const urls = channelUrls(channel);
  const next = { ...newLoad(urls), isLive: true, retries: player.load.retries, awaitsAccount };
  if (isRetry) open(player, next, true);
  else load(player, next);
  if (awaitsAccount)
    void renewStreamAccess(channel.playlistId).then(() => followAccount(player, next.urls, isRetry));
  else if (urls.length === 0) player.state.setState({ problem: 'noAddress', isBuffering: false });
}

/** The account has answered, or won't. What plays stays on; what doesn't yet may have another address now. */
function followAccount(player: Player, urls: readonly string[], isRetry: boolean) {
  const { load, state } = player;
  if (load.urls !== urls || !load.isOpen) return; // nobody waits for it any more
  load.awaitsAccount = false;
  const { channel, isBuffering, problem } = state.getState();
  const newUrls = channelUrls(channel);
  const isOn = !isBuffering && !problem;
  if (!isOn && newUrls.length > 0 && newUrls.join() !== urls.join()) {
    const next = { ...newLoad(newUrls), isLive: true, retries: load.retries };
    return open(player, next, isRetry || urls.length > 0);
  }
  if (load.at < urls.length) return;
  if (urls.length === 0 && knownStreamAccess(channel!.playlistId))
    return state.setState({ problem: 'noAddress', isBuffering: false });
  giveUp(player, load.failure ?? 'broken');
}

function channelUrls(channel: ChannelDto | null): string[] {
  const target = channel && composeStream(knownStreamAccess(channel.playlistId), 'live', channel);
  return target ? [target.url, ...target.fallbackUrls] : [];
}

/** What the user asks for. */
function load(player: Player, next: Load) {
  takeTurn(player);
  open(player, next, false);
}

/** Many accounts allow one connection, so the device has one: the player before saves its place and hangs up first. */
function takeTurn(player: Player) {
  if (holder && holder !== player) {
    const state = holder.state.getState();
    if (isFilmLike(state) && !state.isPaused) notePause(holder, true);
    hangUp(holder);
  }
  holder = player;
}

let holder: Player | null = null;

function open(player: Player, next: Load, isRetry: boolean) {
  player.load = { ...next, isOpen: true, isBroken: false };
  player.state.setState(NEW_STREAM);
  const { isLive, urls, at, startSec } = next;
  const url = urls[at];
  if (url === undefined) return player.engine.stop(); // its account will tell
  player.engine.load({ url, isLive, startPositionSec: startSec, isRetry });
  if (player.state.getState().isPaused) player.engine.pause(); // while it was on its way
  // The engine begins each source without them.
  const { lines } = player.subtitles.getState();
  const { textOffsetMs } = player.state.getState();
  if (lines) player.engine.showSubtitles(lines);
  if (textOffsetMs) player.engine.setTextOffset(textOffsetMs);
}

function giveUp(player: Player, reason: FailureReason) {
  const { state, load, timers } = player;
  const { problem, missing } = state.getState();
  const isFilm = isFilmLike(state.getState());
  state.setState({
    problem: reason === 'replaced' ? 'replaced' : 'failed',
    isBuffering: false,
    isPaused: isFilm,
  });
  timers.place.stop();
  if (isFilm || reason !== 'broken' || missing?.picture) return;
  load.isBroken = true;
  load.retries = problem ? load.retries + 1 : 0;
  timers.retry.start(RETRY_MS[load.retries] ?? RETRY_MS.at(-1)!, () => retryBroken(player));
}
