/*
 * Works out what the user would keep as a favourite from what is playing, and switches that on or
 * off.
 */
import type { FollowReq } from '@/api/contracts/userData';
import { messageKeyOf } from '@/app/messageKeyOf';
import { isFollowed, setFollowed } from '@/data/follows';
import { channelSavedAs, titleSavedAs } from '@/data/savedAs';
import { type PlayerState, shownChannel } from '@/playback/playerState';
import { showToast } from './osdStore';

/** The channel, the film or the series that plays; null when it has no name that can be kept. */
export function favoriteTarget(state: PlayerState): FollowReq | null {
  const channel = shownChannel(state);
  if (channel) return channelSavedAs(channel);
  if (state.request.type !== 'vod') return null;
  // The series name of the current queue entry goes before the title, so the episodes of a series
  // share one favourite. A request without a queue uses its title.
  const { title, canonicalRef = '', queue, queueIndex = 0 } = state.request;
  return titleSavedAs(canonicalRef, queue?.[queueIndex]?.seriesName ?? title);
}

export async function toggleFavorite(target: FollowReq | null) {
  if (!target) return;
  // Read before the write, since it decides both the message and the new value. The message does
  // not wait for the save; a failure shows its own afterwards.
  const isSaved = isFollowed(target);
  showToast(isSaved ? 'player.favoriteRemoved' : 'player.favoriteAdded');
  await setFollowed(target, !isSaved).catch((error) => showToast(messageKeyOf(error)));
}
