import { queryOptions, useQuery } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { FollowReq, FollowRowDto, FollowTarget } from '@/api/contracts/userData';
import { editAtOnce } from '@/app/editAtOnce';
import { keys } from '@/app/queryKeys';

const options = queryOptions({
  queryKey: keys.follows,
  queryFn: api.userSync.follows.list,
  staleTime: 300_000,
  meta: { isStored: true },
});

/** Teams, leagues, channels and titles that the user follows or has saved. */
export const useFollowsQuery = () => useQuery(options);

export function useIsFollowed(target: FollowTarget): boolean {
  const { data = [] } = useFollowsQuery();
  return data.some((row) => isSame(row, target));
}

export function setFollowed({ label, ...target }: FollowReq, followed: boolean): Promise<void> {
  return editAtOnce<FollowRowDto[]>(keys.follows, {
    empty: [],
    change: (rows) => {
      const others = rows.filter((row) => !isSame(row, target));
      return followed ? [...others, newRow(target, label)] : others;
    },
    send: () =>
      followed ? api.userSync.follows.create({ ...target, label }) : api.userSync.follows.remove(target),
    thenRefetch: [keys.home],
  });
}

const isSame = (a: FollowTarget, b: FollowTarget) =>
  a.entityType === b.entityType && a.entityRef === b.entityRef;

/** As the service will list it; its id is never sent back. */
const newRow = (target: FollowTarget, label: string | undefined): FollowRowDto => ({
  ...target,
  id: `new:${target.entityType}:${target.entityRef}`,
  label: label ?? null,
  createdAt: new Date().toISOString(),
});
