import { expect, test } from 'vitest';
import { adultCategoryIds } from './catalog';
import { catalogOfM3u } from './m3u';

const read = (list: string) => catalogOfM3u([Buffer.from(list)]);

const entry = (info: string, url = 'http://tv.example/live/1') => `#EXTM3U\n#EXTINF:-1 ${info}\n${url}\n`;

test.each([
  {
    name: 'attributes in any order, a comma within one',
    list: entry('group-title="News, Sport" tvg-id="a.it" tvg-name="X",Rai 1'),
    want: { name: 'Rai 1', group: 'News, Sport' },
  },
  {
    name: 'attributes right behind the duration',
    list: '#EXTINF:-1group-title="Kids" tvg-id="1",One\nhttp://tv.example/1\n',
    want: { name: 'One', group: 'Kids' },
  },
  {
    name: 'attributes behind the comma',
    list: '#EXTINF:-1, group-title="CNTV", CCTV-1\nhttp://tv.example/1\n',
    want: { name: 'CCTV-1', group: 'CNTV' },
  },
  {
    name: 'a name without a comma',
    list: entry('group-title="Kids" One'),
    want: { name: 'One', group: 'Kids' },
  },
  {
    name: 'a name with signs of all kinds',
    list: entry(',E=mc2, "One" a="1"'),
    want: { name: 'E=mc2, "One" a="1"' },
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
  {
    name: 'an entry behind which one has an endless address',
    list: entry(',One') + entry(',Endless', `http://tv.example/${'a'.repeat(5000)}`),
    want: { name: 'One' },
  },
])('reads $name', async ({ list, want }) => {
  const { categories, channels, movies, streamHeaders } = await read(list);
  const entries = [...channels, ...movies].map(({ name, streamUrl: url }) => ({
    name,
    url,
    group: categories[0]?.name,
    headers: streamHeaders.get(url ?? ''),
  }));
  expect(entries).toEqual([expect.objectContaining(want)]);
});

test('names every guide that the head of a public list does', async () => {
  const { guideUrls } = await read(
    '#EXTM3U x-tvg-url="https://a.example/1.xml.gz, https://a.example/2.xml.gz"',
  );
  expect(guideUrls).toEqual(['https://a.example/1.xml.gz', 'https://a.example/2.xml.gz']);
});

test('a name in an older encoding spoils no other, wherever the list is cut on its way', async () => {
  const list = Buffer.concat([
    Buffer.from(entry(',Télé – один')),
    Buffer.from(entry(',Télé ok'), 'latin1'),
    Buffer.from(entry(',Zürich').trim()),
  ]);
  for (const size of [1, 7, list.length]) {
    const pieces = Array.from({ length: Math.ceil(list.length / size) }, (_, i) =>
      list.subarray(i * size, (i + 1) * size),
    );
    const { channels } = await catalogOfM3u(pieces);
    expect(channels.map(({ name }) => name)).toEqual(['Télé – один', 'Télé ok', 'Zürich']);
  }
});

test.each([
  { what: 'an error page', list: ['<html>Too many connections</html>'], failure: 'playlist_sync_failed' },
  {
    what: 'a line without an end',
    list: Array(200).fill('#EXTINF'.repeat(10_000)),
    failure: 'payload_too_large',
  },
])('$what is no list', async ({ list, failure }) => {
  await expect(catalogOfM3u(list.map((piece) => Buffer.from(piece)))).rejects.toThrow(failure);
});

test('tells channels, films and episodes apart', async () => {
  const { channels, movies, series, episodes } = await read(
    [
      entry('group-title="IT",Rai 1', 'https://tv.example/rai1.m3u8'),
      entry('group-title="IT",Sky Arte', 'http://tv.example/user/pass/4711'),
      entry('group-title="IT",Cam', 'http://tv.example/live/cam.flv'),
      entry('group-title="Films",The Long Night (2021) 4K', 'http://tv.example/movie/user/pass/1.mkv'),
      entry('group-title="Shows",Harbour S01 E02', 'http://tv.example/series/user/pass/3.mp4'),
      entry('group-title="Shows",Harbour S01E01', 'http://tv.example/series/user/pass/2.mp4'),
    ].join(''),
  );
  expect(channels.map(({ name }) => name)).toEqual(['Rai 1', 'Sky Arte', 'Cam']);
  expect(movies).toMatchObject([{ year: 2021, qualityTag: '4K', containerExt: 'mkv' }]);
  expect(series.map(({ name }) => name)).toEqual(['Harbour']);
  expect(episodes.get(series[0]!.extId)?.map(({ season, episode }) => [season, episode])).toEqual([
    [1, 2],
    [1, 1],
  ]);
});

test('groups and series with "&amp;" are readable, and have the ids by which people hid or began them', async () => {
  const { categories, series } = await read(
    [
      entry('group-title="A &amp; B;News",One'),
      entry('group-title="A &amp; C",Two'),
      entry('group-title="A &amp; C",Tom &amp; Jerry S01E01', 'http://tv.example/1.mkv'),
    ].join(''),
  );
  expect(categories).toMatchObject([
    { id: 'fiZop1pDwh', name: 'A & B' },
    { name: 'A & C' },
    { id: '0py6BaJ9KZ', name: 'A & C' },
  ]);
  expect(series).toMatchObject([{ extId: 'EAL7hy1zlonKzgw4', name: 'Tom & Jerry', groupName: 'A & C' }]);
});

test.each([
  {
    name: 'as it says, and the others behind those',
    attributes: ['', 'tvg-chno="7.1"', ''],
    numbers: [8, 7.1, 9],
  },
  {
    name: 'as far as a remote can choose them',
    attributes: ['tvg-chno="99998"', '', ''],
    numbers: [99_998, 99_999, null],
  },
  { name: 'in its order, when it says nothing', attributes: ['', ''], numbers: [1, 2] },
])('numbers the channels $name', async ({ attributes, numbers }) => {
  const { channels } = await read(attributes.map((attribute) => entry(`${attribute},One`)).join(''));
  expect(channels.map(({ number }) => number)).toEqual(numbers);
});

test('knows adult groups by name in many languages, or by the mark of all their entries', async () => {
  const groups = ['XXX', '+18', '18+ VOD', 'Adultos', 'Yetişkin', 'Drama', 'Channel 181', 'Sex Education'];
  const catalog = await read(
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
