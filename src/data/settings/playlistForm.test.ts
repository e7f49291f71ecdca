import { expect, test } from 'vitest';
import { EMPTY_FORM, playlistRequest } from './playlistForm';

test.each([
  {
    name: 'an account, without a name',
    form: { url: ' http://tv.example:8080 ', username: ' ann ', password: ' pass ' },
    request: {
      name: 'Xtream',
      type: 'xtream',
      url: 'http://tv.example:8080',
      username: 'ann',
      password: 'pass',
    },
  },
  {
    name: 'a list, after an account was typed',
    form: { type: 'm3u' as const, name: ' Mine ', url: 'https://tv.example/a.m3u', username: 'ann' },
    request: { name: 'Mine', type: 'm3u', url: 'https://tv.example/a.m3u' },
  },
  {
    name: 'a name longer than the service takes',
    form: { type: 'm3u' as const, name: 'Liste '.repeat(20), url: 'https://tv.example/a.m3u' },
    request: {
      name: expect.stringMatching(/^(Liste ){13}Li$/),
      type: 'm3u',
      url: 'https://tv.example/a.m3u',
    },
  },
  { name: 'no scheme', form: { url: 'tv.example' }, request: null },
  { name: 'no scheme, but a port', form: { url: 'tv.example:8080/a.m3u' }, request: null },
  { name: 'nothing', form: {}, request: null },
])('what is sent for $name', ({ form, request }) => {
  expect(playlistRequest({ ...EMPTY_FORM, ...form })).toEqual(request);
});
