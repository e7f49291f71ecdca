import type { ChannelDto } from '@/api/contracts/catalog';
import { parseRef, titleRef } from '@/api/contracts/refs';
import type { FollowReq, FollowRowDto } from '@/api/contracts/userData';
import { messageKeyOf } from '@/app/messageKeyOf';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { channelRef } from '@/data/channels';
import { setFollowed } from '@/data/follows';
import { type PlayerState, shownChannel } from '@/playback/playerState';
import { showToast } from './osdStore';

export const favoriteChannel = (channel: ChannelDto): FollowReq => ({
  entityType: 'channel',
  entityRef: channelRef(channel),
  label: channel.name,
});

/** The channel, the film or the series that plays; null when it has no name that can be kept. */
export function favoriteTarget(state: PlayerState): FollowReq | null {
  const channel = shownChannel(state);
  if (channel) return favoriteChannel(channel);
  if (state.request.type !== 'vod') return null;
  const { title, canonicalRef = '', queue, queueIndex = 0 } = state.request;
  const ref = parseRef(canonicalRef);
  if (ref?.type === 'title') return { entityType: 'movie', entityRef: canonicalRef, label: title };
  if (ref?.type !== 'episode') return null;
  const label = queue?.[queueIndex]?.seriesName ?? title;
  return { entityType: 'series', entityRef: titleRef(ref.series), label };
}

export async function toggleFavorite(target: FollowReq | null) {
  if (!target) return;
  const rows = queryClient.getQueryData<FollowRowDto[]>(keys.follows) ?? [];
  const isFollowed = rows.some(
    ({ entityType, entityRef }) => entityType === target.entityType && entityRef === target.entityRef,
  );
  showToast(isFollowed ? 'player.favoriteRemoved' : 'player.favoriteAdded');
  await setFollowed(target, !isFollowed).catch((error) => showToast(messageKeyOf(error)));
}
