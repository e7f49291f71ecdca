/*
 * Plays recorded channels through the app's engine in a real browser and checks what is seen,
 * heard and reported. Each test acts as the provider: it decides which bytes go out, when the
 * connection breaks and how often it was asked. The recording has a different tone for each
 * language, so the pitch tells which one is playing. The page keeps the engine's events in a list,
 * from which tests read failures, languages and missing sound.
 */
import { readFileSync } from 'node:fs';
import { expect, type Page } from '@playwright/test';
import { playVideo } from './playVideo';
import { test } from './service';

const channel = readFileSync('e2e/streams/channel.mpegts');
/**
 * A transport stream is a row of packets of this many bytes. Cuts have to fall on multiples of it,
 * or the packets after them are out of step.
 */
const PACKET = 188;
/**
 * The packet ids of the picture and of the German sound in the recording.
 */
const [PICTURE, GERMAN] = [256, 257];
const [GERMAN_HZ, ENGLISH_HZ] = [400, 800];

/** A channel that sends these pieces and then nothing more. */
const play = (page: Page, ...pieces: readonly Uint8Array[]) =>
  playVideo(page, true, (_request, response) => {
    response.writeHead(200, { 'Content-Type': 'video/mp2t' });
    for (const piece of pieces) response.write(piece);
  });

test('a channel with Dolby sound is seen in its right shape, and each language is heard', async ({
  page,
}) => {
  const { video, hears, close } = await play(page, channel, channel);
  await hears(GERMAN_HZ);
  const size = await video.evaluate(({ engine: { element } }) => [element.videoWidth, element.videoHeight]);
  // The shape as shown, 16:9, with the proportions of the pixels taken into account.
  expect(size).toEqual([1024, 576]);
  await video.evaluate(({ engine }) => engine.selectAudio(1));
  await hears(ENGLISH_HZ);
  close();
});

test('channels also play in a browser that only fills a player from its page', async ({ page }) => {
  // Has to run before the page's own scripts, so that they already find a MediaSource that can't
  // be used in a worker.
  await page.addInitScript(() =>
    Object.defineProperty(MediaSource, 'canConstructInDedicatedWorker', { value: false }),
  );
  const { hears, close } = await play(page, channel);
  await hears(GERMAN_HZ);
  close();
});

test('a language that is chosen as soon as it is known, before anything has come of it, is heard', async ({
  page,
}) => {
  // The channel's first byte waits for begin(), which is called only after the page listens for
  // the languages.
  let begin = () => {};
  const isListening = new Promise<void>((resolve) => {
    begin = resolve;
  });
  const { video, hears, close } = await playVideo(page, true, async (_request, response) => {
    await isListening;
    response.writeHead(200, { 'Content-Type': 'video/mp2t' });
    response.write(channel);
  });
  await video.evaluate(({ engine, events }) => {
    const add = events.push.bind(events);
    // Chooses the second language within the very call that reports the languages, before the
    // event is even in the list. A later choice could come after sound had already been prepared.
    events.push = (event) => {
      if (event.type === 'audio') engine.selectAudio(1);
      return add(event);
    };
  });
  begin();
  await hears(ENGLISH_HZ);
  // The choice must not make the languages be reported a second time.
  expect(await video.evaluate(({ events }) => events.filter(({ type }) => type === 'audio'))).toHaveLength(1);
  close();
});

test('a channel that comes back is heard in the language that was chosen', async ({ page }) => {
  let requests = 0;
  let breakOff = () => {};
  const { video, hears, close } = await playVideo(page, true, (_request, response) => {
    requests += 1;
    response.writeHead(200, { 'Content-Type': 'video/mp2t' });
    for (let i = 0; i < 3; i++) response.write(channel);
    // Set anew by each request, so it cuts the connection that is open at the moment.
    breakOff = () => response.destroy();
  });
  await hears(GERMAN_HZ);
  await video.evaluate(({ engine }) => engine.selectAudio(1));
  await hears(ENGLISH_HZ);
  breakOff();
  await expect.poll(() => requests).toBe(2);
  // Nothing is chosen after the break: the second connection has to remember English by itself.
  await hears(ENGLISH_HZ);
  close();
});

test('a channel that stood still for a minute goes on at what is on now', async ({ page }) => {
  let requests = 0;
  const { video, reaches, close } = await playVideo(page, true, (_request, response) => {
    requests += 1;
    response.writeHead(200, { 'Content-Type': 'video/mp2t' });
    for (let i = 0; i < 9; i++) response.write(channel);
  });
  await reaches(0.5);
  const before = requests; // a busy machine can have asked again
  await video.evaluate(({ engine }) => {
    engine.pause();
    // Keeps the real clock and puts it a minute ahead between pause and play, so the engine sees a
    // pause of 60 seconds without the test waiting for one.
    const { now } = Date;
    Date.now = () => now() + 60_000;
    engine.play();
  });
  await expect.poll(() => requests).toBeGreaterThan(before);
  await reaches(0.5);
  close();
});

for (const { what, isLive } of [
  { what: 'channel', isLive: true },
  { what: 'film', isLive: false },
]) {
  test(`a provider that refuses a ${what} is asked three times`, async ({ page }) => {
    let requests = 0;
    const { video, close } = await playVideo(page, isLive, (_request, response) => {
      requests += 1;
      response.writeHead(403).end();
    });
    // Polls the last event, so it waits through the repeated attempts until the engine gives up.
    await expect
      .poll(() => video.evaluate(({ events }) => events.at(-1)))
      .toEqual({ type: 'failed', reason: 'refused' });
    // Counted after the failure is reported, so it is the final number: the first request and two
    // more.
    expect(requests).toBe(3);
    close();
  });
}

test('a channel whose first language is only named starts, and is heard in the next one', async ({
  page,
}) => {
  const packets = Array.from({ length: channel.length / PACKET }, (_, i) =>
    channel.subarray(i * PACKET, (i + 1) * PACKET),
  );
  // Only the German sound is taken out. The tables that announce it are in other packets and stay,
  // so the language is promised but never comes.
  const { hears, reaches, close } = await play(page, ...packets.filter((packet) => pidOf(packet) !== GERMAN));
  await reaches(1);
  await hears(ENGLISH_HZ);
  close();
});

test('sound that the player refuses is named, and the picture goes on without it over the same connection', async ({
  page,
}) => {
  const refused = readFileSync('e2e/streams/refused.mpegts');
  let requests = 0;
  const { video, reaches, close } = await playVideo(page, true, (_request, response) => {
    requests += 1;
    response.writeHead(200, { 'Content-Type': 'video/mp2t' });
    for (let i = 0; i < 9; i++) response.write(refused);
  });
  await reaches(2);
  const told = await video.evaluate(({ events }) => events.filter(({ type }) => type === 'missing'));
  // Reported once, though the sound comes in nine copies of the stream; picture is null because
  // nothing of it is missing.
  expect(told).toEqual([
    { type: 'missing', missing: { picture: null, sound: { reason: 'AAC', language: null } } },
  ]);
  // Going on without the sound must not cost a new connection.
  expect(requests).toBe(1);
  close();
});

test('a channel plays on when it is joined anywhere, loses packets and its clock jumps back', async ({
  page,
}) => {
  // Rounded to whole packets. In a recording of 1000 packets this joins at packet 400 and loses
  // the first picture packet from 700 on.
  const from = Math.round((channel.length / PACKET) * 0.4) * PACKET;
  const lost = findPicture(from + channel.length * 0.3);
  const { video, hears, reaches, close } = await play(
    page,
    channel.subarray(from, lost),
    channel.subarray(lost + PACKET),
    channel,
    channel,
  );
  await reaches(4);
  await hears(GERMAN_HZ);
  const errors = await video.evaluate(({ events }) => events.filter(({ type }) => type === 'failed'));
  expect(errors).toEqual([]);
  close();
});

function findPicture(from: number): number {
  let at = Math.round(from / PACKET) * PACKET;
  // Goes on packet by packet. There has to be a picture packet after the start, as reading beyond
  // the end of the recording throws.
  while (pidOf(channel.subarray(at)) !== PICTURE) at += PACKET;
  return at;
}

/**
 * The id is the lower 13 bits of the packet's second and third byte; the three bits above are
 * flags. 0x4100 becomes 0x0100, which is 256, the picture.
 */
const pidOf = (packet: Buffer) => packet.readUInt16BE(1) & 0x1fff;
