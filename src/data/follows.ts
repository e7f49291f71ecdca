import { queryOptions, useQuery } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { FollowReq, FollowRowDto, FollowTarget } from '@/api/contracts/userData';
import { editAtOnce } from '@/app/editAtOnce';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';

const options = queryOptions({
  queryKey: keys.follows,
  queryFn: api.userSync.follows.list,
  staleTime: 300_000,
  meta: { isStored: true },
});

/** Teams, leagues, channels and titles that the user follows or has saved. */
export const useFollowsQuery = () => useQuery(options);

/** `names` are further references under which the same thing may have been saved. */
export type Followable = FollowReq & { names?: readonly string[] };

export function useIsFollowed(target: Followable): boolean {
  const { data = [] } = useFollowsQuery();
  return data.some((row) => isSame(row, target));
}

const MAX_LABEL = 120;

export function setFollowed(target: Followable, followed: boolean): Promise<void> {
  const { entityType, entityRef } = target;
  const label = target.label?.trim().slice(0, MAX_LABEL) || undefined;
  const saved = queryClient.getQueryData(options.queryKey)?.find((row) => isSame(row, target));
  return editAtOnce<FollowRowDto[]>(keys.follows, {
    empty: [],
    change: (rows) => {
      const others = rows.filter((row) => !isSame(row, target));
      return followed ? [...others, newRow({ entityType, entityRef }, label)] : others;
    },
    send: () =>
      followed
        ? api.userSync.follows.create({ entityType, entityRef, label })
        : api.userSync.follows.remove({ entityType, entityRef: saved?.entityRef ?? entityRef }),
    thenRefetch: [keys.home],
  });
}

const isSame = (row: FollowTarget, { entityType, entityRef, names = [] }: Followable) =>
  row.entityType === entityType && (row.entityRef === entityRef || names.includes(row.entityRef));

/** As the service will list it; its id is never sent back. */
const newRow = (target: FollowTarget, label: string | undefined): FollowRowDto => ({
  ...target,
  id: `new:${target.entityType}:${target.entityRef}`,
  label: label ?? null,
  createdAt: new Date().toISOString(),
});
