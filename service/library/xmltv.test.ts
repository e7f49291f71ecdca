/*
 * Feeds small guides to readXmltv as a stream and compares the programmes it hands over, whole or
 * packed and in tiny pieces. Guides that are broken off or too deep must fail instead of giving a
 * part. The last test covers likelyGuides, which picks the guides worth asking by the endings of
 * channel ids.
 */
import { gzipSync } from 'node:zlib';
import { expect, test } from 'vitest';
import { likelyGuides } from './storeGuide';
import { type Programme, readXmltv } from './xmltv';

async function read(guide: Buffer, pieceBytes = guide.length) {
  const programmes: Programme[] = [];
  async function* pieces() {
    for (let from = 0; from < guide.length; from += pieceBytes) yield guide.subarray(from, from + pieceBytes);
  }
  await readXmltv(
    pieces(),
    (id) => id === 'rai1.it',
    (programme) => programmes.push(programme),
  );
  return programmes;
}

/**
 * The wanted channel is written with a capital and matched in lower case. Its first start, 23:30
 * +0100, is 22:30 UTC; the second has neither seconds nor zone and counts as UTC.
 */
const guideOf = (title: string, encoding = 'UTF-8') =>
  `<?xml version="1.0" encoding="${encoding}"?><!DOCTYPE tv SYSTEM "xmltv.dtd"><tv>
    <programme channel="other" start="20260131200000 +0100"><title>Not asked for</title></programme>
    <programme start="20260131233000 +0100" stop="20260201003000 +01:00" channel="Rai1.it">
      <title lang="it">${title}</title><title lang="en">Second</title><desc/></programme>
    <programme start="202602010030" channel="Rai1.it"><title>Night</title></programme>
  </tv>`;

test.each([
  { name: 'marked text', title: '<![CDATA[Café & Co]]>' },
  { name: 'entities', title: 'Caf&#233; &amp; Co' },
  { name: 'a bare ampersand', title: 'Café & Co' },
])('reads $name, and goes on behind it', async ({ title }) => {
  const guide = Buffer.from(guideOf(title));
  const expected = [
    {
      guideId: 'rai1.it',
      startMs: Date.parse('2026-01-31T22:30:00Z'),
      stopMs: Date.parse('2026-01-31T23:30:00Z'),
      title: 'Café & Co',
      description: null,
    },
    expect.objectContaining({ startMs: Date.parse('2026-02-01T00:30:00Z'), stopMs: null, title: 'Night' }),
  ];
  expect(await read(guide)).toEqual(expected);
  // At 7 bytes a piece even the ten-byte gzip header arrives split.
  expect(await read(gzipSync(guide), 7)).toEqual(expected);
});

test('reads a guide in the encoding that it names', async () => {
  // In latin1 the Ü is a single byte that is not valid UTF-8, so ignoring the named encoding would
  // spoil the title.
  const guide = Buffer.from(guideOf('Über uns', 'ISO-8859-1'), 'latin1');
  expect((await read(guide))[0]?.title).toBe('Über uns');
});

test.each([
  { name: 'is cut off', guide: gzipSync(guideOf('One')).subarray(0, 200) },
  { name: 'is nested without end', guide: Buffer.from('<a>'.repeat(200)) },
])('a guide that $name fails as a whole', async ({ guide }) => {
  await expect(read(guide)).rejects.toThrow();
});

test("of a world's guides only those of the list's own countries are asked", () => {
  const named = (...countries: string[]) =>
    countries.map((country) => `https://guide.example/ripper_${country}1.xml.gz`);
  const world = named(
    'AL',
    'AR',
    'AT',
    'AU',
    'BE',
    'BG',
    'BR',
    'CA',
    'CH',
    'CL',
    'DE',
    'IT',
    'MORE_IT',
    'US',
  );
  // The order counts too: IT comes before DE, although the world list has DE first.
  expect(likelyGuides(world, ['rai1.it', 'arte.de', 'rai2.it', 'nowhere'])).toEqual(
    named('IT', 'DE', 'MORE_IT'),
  );
  // With no country to go by, the first 12 of the 14 are taken.
  expect(likelyGuides(world, ['nowhere'])).toEqual(world.slice(0, 12));
  // Two guides are few enough to ask both, even the one for AL.
  expect(likelyGuides(named('AL', 'IT'), ['rai1.it'])).toEqual(named('AL', 'IT'));
});
