import { queryOptions, useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { api } from '@/api/api';
import type { ShelfItem } from '@/api/contracts/home';
import { followedId } from '@/api/contracts/refs';
import type { FollowReq, FollowRowDto } from '@/api/contracts/userData';
import { recordEdit } from '@/app/diagnostics';
import { editAtOnce } from '@/app/editAtOnce';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import type { ChannelRef } from './channels';

const options = queryOptions({
  queryKey: keys.follows,
  queryFn: api.userSync.follows.list,
  staleTime: 300_000,
  meta: { isStored: true },
});

/** Teams, leagues, channels and titles that the user follows or has saved. */
export const useFollowsQuery = () => useQuery(options);

/**
 * `names` are further references under which the same thing may have been saved, `card` is what it looks like until
 * the service lists it.
 */
export type Followable = FollowReq & { names?: readonly string[]; card?: ShelfItem };

export function useIsFollowed(target: Followable): boolean {
  const { data = [] } = useFollowsQuery();
  return data.some((row) => isSame(row, target));
}

/** The same for code that runs outside drawing. */
export const isFollowed = (target: Followable) =>
  !!queryClient.getQueryData(options.queryKey)?.some((row) => isSame(row, target));

/** The saved channels, by their refs. */
export function useFollowedChannels(): ReadonlySet<ChannelRef> {
  const { data } = useFollowsQuery();
  return useMemo(() => {
    const channels = data?.filter(({ entityType }) => entityType === 'channel') ?? [];
    return new Set(channels.map(({ entityRef }) => entityRef));
  }, [data]);
}

/**
 * Tells of each league or team of an answer whether it is followed. The answer's own mark counts only
 * until the list of follows is there.
 */
export function useFollowMarks(entityType: 'league' | 'team') {
  const { data } = useFollowsQuery();
  return useMemo(() => {
    const rows = data?.filter((row) => row.entityType === entityType);
    const followed = rows && new Set(rows.map(({ entityRef }) => followRefId(entityRef)));
    return ({ id, isFollowed = false }: { id: string; isFollowed?: boolean }) =>
      followed ? followed.has(followRefId(id)) : isFollowed;
  }, [data, entityType]);
}

/** To compare leagues or teams by, whoever has written their ids. */
export const followRefId = (ref: string) => followedId(ref).toLowerCase();

export function setFollowed(target: Followable, followed: boolean): Promise<void> {
  const { entityType, entityRef, label, card } = target;
  const saved = queryClient.getQueryData(options.queryKey)?.find((row) => isSame(row, target));
  const edit = editAtOnce<FollowRowDto[]>(keys.follows, {
    empty: [],
    change: (rows) => {
      const others = rows.filter((row) => !isSame(row, target));
      return followed ? [newRow({ entityType, entityRef, label, card }), ...others] : others;
    },
    send: () =>
      followed
        ? api.userSync.follows.create({ entityType, entityRef, label })
        : api.userSync.follows.remove({ entityType, entityRef: saved?.entityRef ?? entityRef }),
    thenRefetch: [keys.home, ...keys.followMarks],
  });
  return recordEdit(`follow:${entityType} ${entityRef}`, followed ? 'create' : 'remove', edit);
}

function isSame(row: FollowRowDto, { entityType, entityRef, names = [] }: Followable): boolean {
  if (row.entityType !== entityType) return false;
  const wanted = [entityRef, ...names];
  if (entityType !== 'league' && entityType !== 'team') return wanted.includes(row.entityRef);
  const ids = wanted.map(followRefId);
  // A match may know a team by its name only.
  return (
    ids.includes(followRefId(row.entityRef)) ||
    names.some((name) => row.label && followRefId(row.label) === followRefId(name))
  );
}

/** As the service will list it, the latest first; its id is never sent back. */
const newRow = ({ label, ...target }: Omit<Followable, 'names'>): FollowRowDto => ({
  ...target,
  id: `new:${target.entityType}:${target.entityRef}`,
  label: label ?? null,
  createdAt: new Date().toISOString(),
});
