/*
 * Checks that copies of locked groups are left out unless they may be shown, and that the order of
 * the sources is kept.
 */
import { expect, test } from 'vitest';
import type { SourceDto, TitleDetailDto } from '@/api/contracts/titles';
import { openCopies } from './openCopies';

test('a copy in a locked group can’t be chosen, and won’t be played for being the best one', () => {
  // The second source has no `adult` flag at all, which counts as not locked.
  const sources = [{ itemId: 'locked', adult: true }, { itemId: 'open' }] as SourceDto[];
  const detail = { availability: { inPlaylist: true, sources } } as TitleDetailDto;
  const shown = (showsAdult: boolean) => openCopies(detail, showsAdult).map(({ itemId }) => itemId);
  expect(shown(false)).toEqual(['open']);
  expect(shown(true)).toEqual(['locked', 'open']);
});
