/*
 * Builds the one object that the playback modules share, sets a channel or a film going in it, and
 * ends it again. The end can come from whoever shows the player or from within, when the signed-in
 * owner changes, and only the first call does anything. Interfaces hear events through the
 * listeners that they add here.
 */
import { createStore } from 'zustand';
import { queryOwnerScope } from '@/app/ownerScope';
import { beginPlaybackActivity } from '@/app/playbackActivity';
import { useAuthStore } from '@/app/session';
import { createTimer } from '@/app/timer';
import { onNetworkReturn } from '@/native/appState';
import { createVideoEngine } from '@/native/video/videoEngine';
import { hangUp, joinSeries, newLoad, retryBroken, startItem, tune } from './loading';
import { createSubtitles, openSubtitles } from './onlineSubtitles';
import { type Habits, NEW_SOURCE, type Player, type PlayerEvent } from './playerState';
import { endReports, newReports } from './reporting';
import type { PlaybackRequest } from './request';
import { handleStreamEvent } from './streamEvents';
import { streamOpener } from './streamUrl';

/** Begins at once, so in a browser it needs a press of the user's before. Whoever shows it last ends it. */
export function createPlayer(
  request: PlaybackRequest,
  habits: Habits,
  makeEngine: typeof createVideoEngine = createVideoEngine,
): Player {
  // The engine's callback closes over this constant before it has a value: an event that came
  // while `makeEngine` still runs would throw.
  const player: Player = {
    engine: makeEngine((event) => handleStreamEvent(player, event), streamOpener()),
    state: createStore(() => ({
      ...NEW_SOURCE,
      request,
      channel: null,
      ring: [],
      ringLabel: null,
      queueIndex: 0,
      rate: 1,
      fit: 'contain' as const,
      isMuted: false,
      volume: 1,
    })),
    progress: createStore(() => ({ positionSec: 0, durationSec: 0 })),
    subtitles: createSubtitles(),
    habits,
    owner: ownerNow(),
    load: newLoad(),
    wishes: null,
    reports: newReports(),
    timers: { place: createTimer(), history: createTimer(), retry: createTimer() },
    listeners: new Set(),
    endings: [],
    hasPlayed: false,
    hasEnded: false,
  };
  player.endings = [
    beginPlaybackActivity(),
    onNetworkReturn(() => retryBroken(player)),
    // The former owner's last places are still kept in their name: the interface goes too late for that.
    useAuthStore.subscribe(() => ownerNow() !== player.owner && endPlayer(player)),
  ];
  if (request.type === 'live') {
    const { channels, index, label = null } = request;
    tune(player, channels, index, label);
  } else {
    const { queue = [], queueIndex = 0, fallbackUrl, startPositionSec } = request;
    // Keeps the index within the queue: 5 in a queue of three becomes 2, and -1 becomes 0. An
    // empty queue gives 0 too, where `currentItem` falls back to the request itself.
    player.state.setState({ queueIndex: Math.min(Math.max(0, queueIndex), Math.max(0, queue.length - 1)) });
    startItem(player, fallbackUrl, startPositionSec);
    void request.inSeries?.then((found) => found && joinSeries(player, request, found));
  }
  return player;
}

/**
 * The reports come first, since they read the place and the item from the stores. `showPlace` is
 * async, but runs up to its first await at once, so the place is taken before the stream is hung
 * up.
 */
export function endPlayer(player: Player) {
  if (player.hasEnded) return;
  endReports(player);
  openSubtitles(player.subtitles, null); // what comes late finds no stream
  hangUp(player);
  player.hasEnded = true;
  player.engine.close();
  // The place timer starts itself again after each run, so it would go on without this.
  for (const timer of Object.values(player.timers)) timer.stop();
  for (const end of player.endings) end();
}

/** Hears what is for the interface to act on. Returns its end. */
export function listen({ listeners }: Player, listener: (event: PlayerEvent) => void): () => void {
  // A set holds a function once: added twice, it is called once, and either end removes it.
  listeners.add(listener);
  return () => listeners.delete(listener);
}

const ownerNow = () => queryOwnerScope(useAuthStore.getState().session);
