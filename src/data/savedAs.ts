import type { ChannelDto } from '@/api/contracts/catalog';
import { parseRef, titleRef } from '@/api/contracts/refs';
import type { FollowReq } from '@/api/contracts/userData';
import { channelRef } from './channels';
import type { Followable } from './follows';

export const channelSavedAs = (channel: ChannelDto): Followable => ({
  entityType: 'channel',
  entityRef: channelRef(channel),
  label: channel.name,
  card: { type: 'channel', data: channel },
});

/** For a film or an episode that plays: the film or the series. Null when it has no name that can be kept. */
export function titleSavedAs(canonicalRef: string, label: string): FollowReq | null {
  const ref = parseRef(canonicalRef);
  if (ref?.type === 'title') return { entityType: 'movie', entityRef: canonicalRef, label };
  return ref?.type === 'episode' ? { entityType: 'series', entityRef: titleRef(ref.series), label } : null;
}
