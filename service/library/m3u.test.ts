import { expect, test } from 'vitest';
import { adultCategoryIds } from './catalog';
import { catalogOfM3u, decodeM3u, parseM3u } from './m3u';

const entry = (info: string, url = 'http://tv.example/live/1') => `#EXTM3U\n#EXTINF:-1 ${info}\n${url}\n`;

test.each([
  {
    name: 'attributes in any order, a comma within one',
    list: entry('group-title="News, Sport" tvg-id="a.it" tvg-name="X",Rai 1'),
    want: { name: 'Rai 1', group: 'News, Sport' },
  },
  { name: 'quotation marks that do not pair up', list: entry('tvg-name="6" TV",Six'), want: { name: 'Six' } },
  { name: 'no name but tvg-name', list: entry('tvg-name="Seven",'), want: { name: 'Seven' } },
  {
    name: 'no name at all, without showing a password',
    list: entry(',', 'http://me:secret@tv.example/movie/me/secret/4711.mkv?token=secret#/secret'),
    want: { name: '4711.mkv' },
  },
  {
    name: 'a BOM, CRLF and a group of its own line',
    list: '\uFEFF#EXTM3U\r\n#EXTINF:0,One\r\n#EXTGRP:Kids\r\n#EXTVLCOPT:x=1\r\nrtmp://tv.example/1\r\n',
    want: { name: 'One', group: 'Kids', url: 'rtmp://tv.example/1' },
  },
  {
    name: 'what a stream asks its players for behind its address',
    list: entry(',One', 'http://tv.example/1|user-agent=Box+%281%29&referer=http://a.example/&Cookie=x'),
    want: {
      url: 'http://tv.example/1',
      headers: { 'User-Agent': 'Box+(1)', Referer: 'http://a.example/' },
    },
  },
  {
    name: 'the same in lines of their own, as they are',
    list: entry(
      ',One\n#EXTVLCOPT:http-referrer=http://a.example/?a=1&b=%20\n#EXTVLCOPT:http-user-agent=Café',
    ),
    want: { headers: { Referer: 'http://a.example/?a=1&b=%20' } },
  },
  {
    name: 'an entry that has lost its mark',
    list: '#EXTM3U\nEXTINF:-1 group-title="Kids",One\nhttp://tv.example/1\n',
    want: { name: 'One', group: 'Kids' },
  },
  {
    name: 'an entry without an address before a whole one',
    list: `#EXTM3U\n#EXTINF:-1,Lost\n${entry(',One').slice(8)}`,
    want: { name: 'One' },
  },
])('reads $name', ({ list, want }) => {
  const { entries } = parseM3u(list);
  expect(entries).toEqual([expect.objectContaining(want)]);
});

test('names every guide that the head of a public list does', () => {
  const { guideUrls } = parseM3u(
    '#EXTM3U x-tvg-url="https://a.example/1.xml.gz, https://a.example/2.xml.gz"',
  );
  expect(guideUrls).toEqual(['https://a.example/1.xml.gz', 'https://a.example/2.xml.gz']);
});

test('a name in an older encoding spoils no other', () => {
  const list = Buffer.concat([
    Buffer.from('Télé – один\n'),
    Buffer.from('Télé ok\n', 'latin1'),
    Buffer.from('Zürich'),
  ]);
  expect(decodeM3u(list)).toBe('Télé – один\nTélé ok\nZürich');
});

test('an error page is no list', () => {
  expect(() => parseM3u('<html>Too many connections</html>')).toThrow('playlist_sync_failed');
});

test('tells channels, films and episodes apart', () => {
  const { channels, movies, series, episodes } = catalogOfM3u(
    [
      entry('group-title="IT",Rai 1', 'https://tv.example/rai1.m3u8'),
      entry('group-title="IT",Sky Arte', 'http://tv.example/user/pass/4711'),
      entry('group-title="Films",The Long Night (2021) 4K', 'http://tv.example/movie/user/pass/1.mkv'),
      entry('group-title="Shows",Harbour S01 E02', 'http://tv.example/series/user/pass/3.mp4'),
      entry('group-title="Shows",Harbour S01E01', 'http://tv.example/series/user/pass/2.mp4'),
    ].join(''),
  );
  expect(channels.map(({ name }) => name)).toEqual(['Rai 1', 'Sky Arte']);
  expect(movies).toMatchObject([{ year: 2021, qualityTag: '4K', containerExt: 'mkv' }]);
  expect(series.map(({ name }) => name)).toEqual(['Harbour']);
  expect(episodes.get(series[0]!.extId)?.map(({ season, episode }) => [season, episode])).toEqual([
    [1, 2],
    [1, 1],
  ]);
});

test.each([
  { name: 'as it says', attributes: ['tvg-chno="7"', ''], numbers: [7, null] },
  { name: 'in its order, when it says nothing', attributes: ['', ''], numbers: [1, 2] },
])('numbers the channels $name', ({ attributes, numbers }) => {
  const { channels } = catalogOfM3u(attributes.map((attribute) => entry(`${attribute},One`)).join(''));
  expect(channels.map(({ number }) => number)).toEqual(numbers);
});

test('knows adult groups by name in many languages, or by the mark of all their entries', () => {
  const groups = ['XXX', '+18', '18+ VOD', 'Adultos', 'Yetişkin', 'Drama', 'Channel 181', 'Sex Education'];
  const catalog = catalogOfM3u(
    [
      ...groups.map((group) => entry(`group-title="${group}",One`)),
      entry('group-title="Night" censored="1",One'),
      entry('group-title="Mixed" censored="1",One'),
      entry('group-title="Mixed",Two'),
    ].join(''),
  );
  const adultIds = adultCategoryIds(catalog);
  expect(catalog.categories.filter(({ id }) => adultIds.has(id)).map(({ name }) => name)).toEqual([
    'XXX',
    '+18',
    '18+ VOD',
    'Adultos',
    'Yetişkin',
    'Night',
  ]);
});
