import { readFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, type Page } from '@playwright/test';
import type { VideoPage } from './pages/video';
import { test } from './service';

const channel = readFileSync('e2e/streams/channel.mpegts');
const PACKET = 188;
const PICTURE = 256;
const [GERMAN_HZ, ENGLISH_HZ] = [400, 800];

/** Sends pieces over connections that stay open, and plays them as a channel. */
async function play(page: Page, ...pieces: readonly Uint8Array[]) {
  const provider = createServer((_request, response) => {
    response.writeHead(200, { 'Content-Type': 'video/mp2t', 'Access-Control-Allow-Origin': '*' });
    for (const piece of pieces) response.write(piece);
  });
  await new Promise<void>((resolve) => provider.listen(0, 'localhost', resolve));
  await page.goto('/e2e/pages/video.html');
  await page.mouse.click(1, 1); // a browser makes no sound before
  const video = await page.evaluateHandle(() => (globalThis as unknown as { video: VideoPage }).video);
  const url = `http://localhost:${(provider.address() as AddressInfo).port}/`;
  await video.evaluate(({ engine }, source) => engine.load(source), { url, isLive: true });
  const position = () => video.evaluate(({ engine }) => engine.element.currentTime);
  return {
    video,
    position,
    hears: (hertz: number) =>
      expect.poll(() => video.evaluate(({ toneHz }) => Math.round((toneHz() ?? 0) / 100) * 100)).toBe(hertz),
    reaches: (sec: number) => expect.poll(position, { timeout: 10_000 }).toBeGreaterThan(sec),
    close() {
      provider.close();
      provider.closeAllConnections();
    },
  };
}

test('a channel with Dolby sound is seen in its right shape, and each language is heard', async ({
  page,
}) => {
  const { video, hears, close } = await play(page, channel, channel);
  await hears(GERMAN_HZ);
  const size = await video.evaluate(({ engine: { element } }) => [element.videoWidth, element.videoHeight]);
  expect(size).toEqual([1024, 576]);
  await video.evaluate(({ engine }) => engine.selectAudio(1));
  await hears(ENGLISH_HZ);
  close();
});

test('channels also play in a browser that only fills a player from its page', async ({ page }) => {
  await page.addInitScript(() =>
    Object.defineProperty(MediaSource, 'canConstructInDedicatedWorker', { value: false }),
  );
  const { hears, close } = await play(page, channel);
  await hears(GERMAN_HZ);
  close();
});

test('a channel plays on when it is joined anywhere, loses packets and its clock jumps back', async ({
  page,
}) => {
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
  while ((channel.readUInt16BE(at + 1) & 0x1fff) !== PICTURE) at += PACKET;
  return at;
}
