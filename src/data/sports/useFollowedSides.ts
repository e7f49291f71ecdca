import type { FollowRowDto } from '@/api/contracts/userData';
import { followRefId, useFollowsQuery } from '@/data/follows';
import { useLeagueBadges } from './leagues';

export type FollowedSide = Pick<FollowRowDto, 'entityRef'> & {
  id: string;
  entityType: 'league' | 'team';
  name: string;
  crestUrl: string | null | undefined;
  /** What its page is opened with. Some are followed by their name only, and have none. */
  pageId: string | null;
};

/** The leagues that the user follows, then the teams. */
export function useFollowedSides(): FollowedSide[] {
  const { data = NONE } = useFollowsQuery();
  const badges = useLeagueBadges(
    data.some(({ entityType, crestUrl }) => entityType === 'league' && !crestUrl),
  );
  const ofType = (entityType: FollowedSide['entityType']) =>
    data
      .filter((row) => row.entityType === entityType)
      .map(({ entityRef, label, crestUrl }): FollowedSide => {
        const ref = followRefId(entityRef);
        return {
          id: `${entityType} ${ref}`,
          entityType,
          entityRef,
          name: label || entityRef,
          crestUrl: crestUrl ?? (entityType === 'league' ? badges[ref] : null),
          pageId: /^\d+$/.test(ref) ? ref : null,
        };
      });
  return [...ofType('league'), ...ofType('team')];
}

const NONE: readonly FollowRowDto[] = [];
