import { parseRef, titleRef } from '@/api/contracts/refs';
import type { FollowReq, FollowRowDto } from '@/api/contracts/userData';
import { messageKeyOf } from '@/app/messageKeyOf';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { channelRef } from '@/data/channels';
import { setFollowed } from '@/data/follows';
import { currentChannel, type PlayerState, showToast, usePlayer } from './playerStore';

/** The channel, the film or the series that plays; null when it has no name that can be kept. */
export function favoriteTarget(state: PlayerState): FollowReq | null {
  const channel = currentChannel(state);
  if (channel) return { entityType: 'channel', entityRef: channelRef(channel), label: channel.name };
  if (state.request?.type !== 'vod') return null;
  const { title, canonicalRef = '', queue, queueIndex = 0 } = state.request;
  const ref = parseRef(canonicalRef);
  if (ref?.type === 'title') return { entityType: 'movie', entityRef: canonicalRef, label: title };
  if (ref?.type !== 'episode') return null;
  const label = queue?.[queueIndex]?.seriesName ?? title;
  return { entityType: 'series', entityRef: titleRef(ref.series), label };
}

export async function toggleFavorite() {
  const target = favoriteTarget(usePlayer.getState());
  if (!target) return;
  const rows = queryClient.getQueryData<FollowRowDto[]>(keys.follows) ?? [];
  const isFollowed = rows.some(
    ({ entityType, entityRef }) => entityType === target.entityType && entityRef === target.entityRef,
  );
  showToast(isFollowed ? 'player.favoriteRemoved' : 'player.favoriteAdded');
  await setFollowed(target, !isFollowed).catch((error) => showToast(messageKeyOf(error)));
}
