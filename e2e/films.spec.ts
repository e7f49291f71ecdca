/*
 * Plays films and one HLS list in a browser page and checks which tone is heard, which place is
 * reached and which events the engine tells. Each test gives playVideo a request listener that
 * acts as the provider, so how the bytes arrive (by range, late, as a whole or not at all) is part
 * of what is tested. The engine is driven inside the page through video.evaluate, and reaches,
 * hears or expect.poll then wait for the effect.
 */
import { readFileSync } from 'node:fs';
import type { RequestListener } from 'node:http';
import { expect } from '@playwright/test';
import { playVideo } from './playVideo';
import { test } from './service';

/**
 * In the MKV the tone tells which audio track plays. The MPEG-TS tests select no track: there 400
 * Hz marks the early places (5, 10) and 800 Hz the late ones (45, 50).
 */
const [GERMAN_HZ, ENGLISH_HZ] = [400, 800];

/** Answers as a provider with one connection for each account. */
function sendFile(name: string): RequestListener {
  const file = readFileSync(name);
  // Shared by all requests to one listener, so a test has to call sendFile once and keep the
  // result.
  let isBusy = false;
  return ({ headers }, response) => {
    // A second request while the first is still open is refused, so the engine has to let go of
    // its old connection before it asks from a new place.
    if (isBusy) return response.writeHead(403).end();
    isBusy = true;
    // This comes after a complete answer and also when the client hangs up halfway, as it may on a
    // jump; "finish" would miss the second case and leave the account busy.
    response.on('close', () => {
      isBusy = false;
    });
    // "bytes=500-" gives 500 and a missing header gives 0. An end of the range is not read: the
    // answer runs to the end of the file, so 1000 bytes from 500 on are told as "bytes
    // 500-999/1000".
    const from = Number(/bytes=(\d+)-/.exec(headers.range ?? '')?.[1] ?? 0);
    response.writeHead(206, { 'Content-Range': `bytes ${from}-${file.length - 1}/${file.length}` });
    response.end(file.subarray(from));
  };
}

test('a film with Dolby sound is heard and read in each language, and goes on where one jumps to', async ({
  page,
}) => {
  const { video, hears, reaches, close } = await playVideo(page, false, sendFile('e2e/streams/film.mkv'));
  await hears(GERMAN_HZ);
  await video.evaluate(({ engine }) => engine.selectAudio(1));
  await hears(ENGLISH_HZ);
  await video.evaluate(({ engine }) => {
    // Three jumps in one go, with no wait between them: only the last one may count.
    for (const sec of [30, 10, 50]) engine.seek(sec);
  });
  await reaches(50.3);
  await hears(ENGLISH_HZ);
  await video.evaluate(({ engine }) => {
    engine.pause();
    engine.selectText(1);
  });
  await expect.poll(() => video.evaluate(({ lines }) => lines())).toEqual(['The tide is turning.\n5']);
  const told = await video.evaluate(({ events }) => events.filter((event) => event.type === 'progress'));
  // A place from 30 up to 50 would come from the jump to 30, which was overtaken before it could
  // take effect.
  expect(told.every(({ positionSec }) => positionSec < 30 || positionSec >= 50)).toBe(true);
  close();
});

test('a film begins at the place that one chose while it was on its way', async ({ page }) => {
  let begin = () => {};
  // The executor runs at once, so begin is already the real resolve when it is called below.
  const isChosen = new Promise<void>((resolve) => {
    begin = resolve;
  });
  // Made outside the handler, so that the file is read once and the busy state holds across
  // requests.
  const send = sendFile('e2e/streams/film.mkv');
  const { video, reaches, close } = await playVideo(page, false, async (request, response) => {
    await isChosen;
    send(request, response);
  });
  await video.evaluate(({ engine }) => engine.seek(30));
  begin();
  await reaches(30.2);
  close();
});

test('a film in MPEG-TS has a length, and one can jump in it', async ({ page }) => {
  const { video, hears, reaches, close } = await playVideo(page, false, sendFile('e2e/streams/film.mpegts'));
  await hears(GERMAN_HZ);
  await video.evaluate(({ engine }) => engine.seek(50));
  await reaches(50.3);
  await hears(ENGLISH_HZ);
  await video.evaluate(({ engine }) => engine.seek(10));
  await hears(GERMAN_HZ);
  // Close to the end, so that the film runs out by itself soon after.
  await video.evaluate(({ engine }) => engine.seek(58));
  await expect.poll(() => video.evaluate(({ events }) => events.at(-1)?.type)).toBe('ended');
  close();
});

test('a film is asked for once, and one can jump in it though its provider only sends it as a whole', async ({
  page,
}) => {
  const film = readFileSync('service/sample/media/film.mp4');
  let requests = 0;
  let answer = () => {};
  const answered = new Promise<void>((resolve) => {
    answer = resolve;
  });
  const { video, reaches, close } = await playVideo(page, false, (_request, response) => {
    requests += 1;
    // The callback runs once the whole answer has been handed over, which lets the test wait out
    // the eight seconds before it looks for movement.
    setTimeout(() => response.end(film, answer), 8000); // some take their time
  });
  await answered;
  await reaches(0.2);
  await video.evaluate(({ engine }) => engine.seek(500));
  await reaches(500.2);
  await video.evaluate(({ engine }) => engine.seek(100));
  // It stood beyond 500 before, so anything below 110 shows that the jump back was made, and the
  // count below that it needed no second request.
  await expect.poll(() => video.evaluate(({ engine }) => engine.element.currentTime)).toBeLessThan(110);
  expect(requests).toBe(1);
  close();
});

test('one can jump back to what has passed, though its provider only sends it from the beginning', async ({
  page,
}) => {
  const film = readFileSync('e2e/streams/film.mpegts');
  // The range is ignored: whatever place is asked for, the answer is a 200 with the film from its
  // first byte.
  const { video, hears, reaches, close } = await playVideo(page, false, (_request, response) => {
    response.writeHead(200, { 'Content-Type': 'video/mp2t' });
    response.end(film);
  });
  await reaches(0.2);
  await video.evaluate(({ engine }) => engine.seek(45));
  await reaches(45.2);
  await hears(ENGLISH_HZ);
  await video.evaluate(({ engine }) => engine.seek(5));
  await hears(GERMAN_HZ);
  // The film also begins with this tone, so the tone alone wouldn't tell a jump to 5 from a fresh
  // start.
  expect(await video.evaluate(({ engine }) => engine.element.currentTime)).toBeGreaterThan(5);
  close();
});

/**
 * The copy below goes through latin1, which maps each byte to one character and back, so the rest
 * of the film stays untouched. "matroska" is four letters longer than "webm", so both length bytes
 * grow by four too: 0x84 to 0x88 and 0x9f to 0xa3.
 */
const webm = readFileSync('e2e/streams/film.webm');
/** The same under the name of the other container. */
const matroska = webm
  .toString('latin1')
  .replace('\x9fB\x86', '\xa3B\x86')
  .replace('\x84webm', '\x88matroska');

for (const { container, film } of [
  { container: 'WebM', film: webm },
  { container: 'MKV', film: Buffer.from(matroska, 'latin1') },
])
  test(`a film in ${container} that only the browser plays, and that comes as a whole, stays where it is and says so`, async ({
    page,
  }) => {
    const { video, reaches, close } = await playVideo(page, false, (_request, response) =>
      response.end(film),
    );
    await reaches(1);
    await video.evaluate(({ engine }) => engine.seek(15));
    await reaches(1.5);
    const told = await video.evaluate(({ events }) => events);
    expect(told).toContainEqual({ type: 'fixed' });
    const places = told.flatMap((event) => (event.type === 'progress' ? [event.positionSec] : []));
    // A jump to 15 that fell back would give something like 1, 15, 1.5, which is not in order. The
    // list is copied because sort works in place.
    expect(places).toEqual([...places].sort((a, b) => a - b));
    expect(told).not.toContainEqual(expect.objectContaining({ durationSec: 20 })); // or its place would be saved
    close();
  });

test('a film that is left before it goes on where it was doesn’t leave that place to the next one', async ({
  page,
}) => {
  const film = sendFile('e2e/streams/film.mkv');
  let isAsked = false;
  const { video, url, reaches, close } = await playVideo(page, false, (request, response) => {
    if (request.url === '/') return film(request, response);
    if (!isAsked) response.end(webm); // the browser itself asks once more, and gets nothing
    isAsked = true;
  });
  await video.evaluate(({ engine }, left) => engine.load(left), {
    url: `${url}left`,
    isLive: false,
    startPositionSec: 15,
  });
  await reaches(14);
  await video.evaluate(
    ({ engine, events }, next) => {
      // Emptied in place, as the page goes on using this same array, and in one step with the
      // load, so that no event of the film before slips in between.
      events.length = 0;
      engine.load(next);
    },
    { url, isLive: false },
  );
  // Without the null, a missing event would come back as undefined and pass the check for "not
  // null" at once.
  const firstSec = () =>
    video.evaluate(({ events }) => events.find((event) => event.type === 'progress')?.positionSec ?? null);
  await expect.poll(firstSec).not.toBeNull();
  expect(await firstSec()).toBeLessThan(14);
  close();
});

test('HLS whose only sound is Dolby is heard, and names its languages', async ({ page }) => {
  const piece = readFileSync('e2e/streams/channel.mpegts');
  // "piece" is relative to the list, so it is asked for as /piece; all other requests get the list
  // itself.
  const list =
    '#EXTM3U\n#EXT-X-TARGETDURATION:3\n#EXT-X-PLAYLIST-TYPE:VOD\n#EXTINF:3,\npiece\n#EXT-X-ENDLIST\n';
  const { video, hears, close } = await playVideo(page, false, ({ url }, response) =>
    response.end(url === '/piece' ? piece : list),
  );
  await hears(GERMAN_HZ);
  expect(await video.evaluate(({ engine }) => engine.element.videoWidth)).toBe(1024);
  const languages = await video.evaluate(({ events }) =>
    events.flatMap((event) => (event.type === 'audio' ? event.tracks.map(({ language }) => language) : [])),
  );
  // Collected over all audio events, so telling the tracks twice would give four entries and fail.
  expect(languages).toEqual(['de', 'en']);
  close();
});

test('a film plays on when it is shown elsewhere, and what a headset pauses stands until it is played', async ({
  page,
}) => {
  await page.clock.install();
  const { video, reaches, close } = await playVideo(page, false, sendFile('e2e/streams/film.mkv'));
  const paused = () =>
    video.evaluate(({ events }) =>
      events.flatMap((event) => (event.type === 'paused' ? event.isPaused : [])),
    );
  await reaches(0.3);
  // Moving a media element takes it out of the document for a moment, which makes the browser
  // pause it. The engine has to play on and not report this as a pause.
  await video.evaluate(({ engine }) => {
    document.body.append(document.createElement('main'));
    document.querySelector('main')!.append(engine.element);
  });
  await reaches(1);
  expect(await paused()).toEqual([]);
  await video.evaluate(({ engine }) => engine.element.pause());
  await expect.poll(paused).toEqual([true]);
  // Four separate jumps of ten seconds, so that a repeating timer gets several chances to start
  // the film again wrongly.
  for (let i = 0; i < 4; i++) await page.clock.fastForward(10_000);
  expect(await video.evaluate(({ engine }) => engine.element.paused)).toBe(true);
  const stoodAt = await video.evaluate(({ engine }) => engine.element.currentTime);
  await video.evaluate(({ engine }) => engine.play());
  await reaches(stoodAt + 0.3);
  expect(await paused()).toEqual([true]); // nobody else has played it
  close();
});
