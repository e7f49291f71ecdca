import { useQuery } from '@tanstack/react-query';
import { api } from '@/api/api';
import { keys } from '@/app/queryKeys';

/** The user's own channels that are likely to show a match, the surest first. */
export const useFixtureChannels = (fixtureId: string) =>
  useQuery({
    queryKey: keys.fixtureChannels(fixtureId),
    queryFn: () => api.sports.fixtureChannels(fixtureId),
    staleTime: 300_000,
  });
