/*
 * Checks what a device's card shows: its title, the facts beneath it, its short id and its
 * picture.
 */
import { expect, test } from 'vitest';
import { deviceCardKind, deviceMetaParts, deviceShortId, deviceTitle } from './deviceCards';

test.each([
  { name: 'Bedroom', model: 'X1', title: 'Bedroom', meta: ['<webos>', 'X1', 'ABCD-EF12'] },
  { name: '', model: 'X1', title: 'X1', meta: ['<webos>', 'ABCD-EF12'] },
  { name: null, model: null, title: '<webos>', meta: ['<webos>', 'ABCD-EF12'] },
])('a device named "$name" of model $model', ({ title, meta, ...names }) => {
  // Nine signs remain of this id, and the last eight give ABCD-EF12, without the leading 9.
  const device = { id: '9-abcd.ef12', platform: 'webos', ...names };
  const label = (platform: string) => `<${platform}>`;
  expect(deviceTitle(device, label)).toBe(title);
  expect(deviceMetaParts(device, label)).toEqual(meta);
});

// Seven signs stay whole; the eighth brings the dash.
test.each([
  ['', ''],
  ['ab-12.cde', 'AB12CDE'],
  ['ab-12.cdef', 'AB12-CDEF'],
])('the id "%s" is short "%s"', (id, short) => {
  expect(deviceShortId(id)).toBe(short);
});

// Names are compared as written, so 'AndroidTV' isn't found among the televisions.
test.each([
  ['tizen', 'tv'],
  ['web', 'browser'],
  ['android', 'phone'],
  ['AndroidTV', 'phone'],
])('%s is drawn as a %s', (platform, kind) => {
  expect(deviceCardKind(platform)).toBe(kind);
});
