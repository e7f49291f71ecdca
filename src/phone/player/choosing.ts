/*
 * Carries out what is chosen in the lists around the picture: another channel, a replay, the way
 * back to live, or an episode. Each function gets the running player, compares the choice with
 * what it plays, or finds out whether it can be had, and then hands over to the loading functions.
 */
import type { ChannelDto, EpisodeDto } from '@/api/contracts/catalog';
import type { EpgEntryDto } from '@/api/contracts/guide';
import { episodeRef } from '@/api/contracts/refs';
import type { Library } from '@/data/catalog/catalogIndexes';
import { showMessage } from '@/phone/shell/Message';
import { launch } from '@/playback/launch';
import { playItem, returnToLive, startReplay, tune } from '@/playback/loading';
import { playChannel } from '@/playback/playChannel';
import { type Player, queueOf, replayOf } from '@/playback/playerState';
import { findReplay } from '@/playback/programmeActions';
import { closePanel } from './pageState';

/** A channel from a list of the player's page. */
export function watchChannel(player: Player, channel: ChannelDto) {
  const { ring, channel: current, problem, replay } = player.state.getState();
  // Before the check below, so the panel also closes when the channel chosen is already on.
  closePanel();
  // Choosing the same channel again does nothing while it runs well. After a problem, or during a
  // replay, it tunes in anew.
  if (channel.id === current?.id && !problem && !replay) return;
  // A channel that is in the present ring keeps that ring, so the skip keys go on through the same
  // list: of A, B and C, choosing C tunes to index 2. One from elsewhere becomes a ring of its own
  // with a single entry.
  const index = ring.findIndex(({ id }) => id === channel.id);
  if (index >= 0) tune(player, ring, index);
  else tune(player, [channel], 0);
}

/** In the same player. A text says why it can't be had. */
export const replayProgramme = (player: Player, channel: ChannelDto, programme: EpgEntryDto) =>
  launch(
    () => findReplay(channel, programme),
    (found) => {
      // Finding the replay takes time, and the player may have ended meanwhile.
      if (player.hasEnded) return;
      if (typeof found === 'string') return showMessage(found);
      closePanel();
      startReplay(player, found);
    },
  );

/** From a replay to its channel, also when that wasn't on before. */
export function watchLive(player: Player, library: Library) {
  const state = player.state.getState();
  const replay = replayOf(state);
  // A live request means that the replay was started from the channel, so the same player can
  // return. A replay that was requested by itself has no live stream to return to, and its channel
  // is opened afresh. If neither holds, nothing happens.
  if (state.request.type === 'live') returnToLive(player);
  else if (replay) playChannel(replay.channel, { library, onFailure: showMessage });
}

export function watchEpisode(player: Player, episode: EpisodeDto) {
  const state = player.state.getState();
  // False or empty for a channel, a replay or a single film, which have no episodes to go to.
  const series = state.request.type === 'vod' && state.request.series;
  if (!series) return;
  const ref = episodeRef({ tmdbId: series.tmdbId, itemId: series.seriesId }, episode);
  // Found by ref and not by episode number, since the queue need not hold every episode and its
  // positions can differ.
  const index = queueOf(state).findIndex(({ canonicalRef }) => canonicalRef === ref);
  if (index < 0) return showMessage('m.player.noStream');
  // The episode that is already on isn't started over.
  if (index !== state.queueIndex) playItem(player, index);
}
