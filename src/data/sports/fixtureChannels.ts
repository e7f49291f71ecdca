import { useQuery } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { ChannelDto } from '@/api/contracts/catalog';
import type { BroadcastStationDto, ChannelSuggestionDto } from '@/api/contracts/sports';
import { keys } from '@/app/queryKeys';
import type { Library } from '@/data/catalog/catalogIndexes';
import { channelById } from '@/data/channels';

/** The user's own channels that are likely to show a match, the surest first. */
export const useFixtureChannels = (fixtureId: string) =>
  useQuery({
    queryKey: keys.fixtureChannels(fixtureId),
    queryFn: () => api.sports.fixtureChannels(fixtureId),
    staleTime: 60_000,
  });

/** What names a channel that shows a match. Some sources know no more of it than its name. */
export type MatchChannel = Pick<
  ChannelSuggestionDto,
  'playlistId' | 'channelId' | 'extId' | 'channelName' | 'logoUrl' | 'adult' | 'streamUrl'
>;

/** The channel in the library at hand; one of another playlist is made of what is known. */
export function channelOf(known: MatchChannel, { indexes }: Library): ChannelDto {
  const { playlistId, channelId, extId, channelName, logoUrl, adult, streamUrl = null } = known;
  const isNamed = ({ name }: ChannelDto) => plain(name) === plain(channelName);
  return (
    channelById(indexes.sortedChannels, channelId) ??
    (extId ? undefined : indexes.sortedChannels.find(isNamed)) ?? {
      id: channelId,
      playlistId,
      extId,
      name: channelName,
      logoUrl,
      adult,
      number: null,
      categoryExtId: null,
      epgChannelId: null,
      canonicalChannelId: null,
      streamUrl,
    }
  );
}

const plain = (name: string) => name.trim().toLowerCase();

/** The station's channel in one of the user's playlists, or null. */
export function channelOfStation({ matchedChannel }: BroadcastStationDto): MatchChannel | null {
  if (!matchedChannel) return null;
  const { id, name, ...channel } = matchedChannel;
  return { ...channel, channelId: id, channelName: name };
}
