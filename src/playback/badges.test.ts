/*
 * Checks where a picture size earns a name, including sizes of which one side or both are unknown.
 */
import { expect, test } from 'vitest';
import { resolutionLabel } from './badges';

test.each([
  [3840, 1600, '4K'],
  [null, 1000, 'FHD'],
  [1280, 720, 'HD'],
  [null, 720, 'HD'],
  [960, 720, '960×720'],
  [null, 576, '576p'],
  [null, null, null],
])('a picture of %s × %s is called %s', (width, height, label) =>
  expect(resolutionLabel({ width, height })).toBe(label),
);
