/*
 * Pins down how badges and ranks are read from tags and names, and which of several copies is
 * picked.
 */
import { expect, test } from 'vitest';
import { pickBestCopy, type QualityProbe, qualityBadgeFor, qualityRankFor } from './quality';
import type { SourceDto } from './titles';

// 'HDRip' counts as 4K in a tag, where HDR is found anywhere, but not in a name, where it must be
// a whole word. The service's own 'fhd' beats the tag 'SD'.
test.each<[QualityProbe, '8K' | '4K' | null, number]>([
  [{ tag: '4K' }, '4K', 3],
  [{ name: 'Winter 2160p' }, '4K', 3],
  [{ name: 'Winter HDR10+' }, '4K', 3],
  [{ tag: 'HDRip' }, '4K', 3],
  [{ name: 'Winter HDRip' }, null, -1],
  [{ name: 'Station 8K' }, '8K', 4],
  [{ tag: '1080p' }, null, 2],
  [{ tag: 'SD', quality: 'fhd' }, null, 2],
  [{ name: 'Winter HD' }, null, 1],
  [{ name: 'Winter' }, null, -1],
])('%o has badge %s and rank %i', (probe, badge, rank) => {
  expect([qualityBadgeFor(probe), qualityRankFor(probe)]).toEqual([badge, rank]);
});

test('the copy that plays best is one with an address of its own, then the sharpest, then the first', () => {
  const copy = (itemId: string, rest: Partial<SourceDto>) => ({ itemId, label: '', ...rest }) as SourceDto;
  // The 8K copy scores 4; the HD one scores 1, plus 100 for its address, and wins.
  const copies = [copy('sharp', { quality: '8K' }), copy('own', { quality: 'HD', streamUrl: 'http://x' })];
  expect(pickBestCopy(copies)?.itemId).toBe('own');
  expect(pickBestCopy([copy('a', { quality: 'HD' }), copy('b', { quality: 'hd' })])?.itemId).toBe('a');
  expect(pickBestCopy([])).toBeNull();
});
