/*
 * Starts an HTTP server on a free local port, opens the video page and has its engine load the
 * server's address. The caller's listener decides each answer, and the returned functions let a
 * test wait for a tone or a position and shut the server down.
 */
import { createServer, type RequestListener } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, type Page } from '@playwright/test';
import type { VideoPage } from './pages/video';

/** Plays what a provider of one's own answers, and listens to it. */
export async function playVideo(page: Page, isLive: boolean, answer: RequestListener) {
  const provider = createServer((request, response) => {
    response.setHeader('Access-Control-Allow-Origin', '*');
    response.setHeader('Access-Control-Expose-Headers', 'Content-Range');
    answer(request, response);
  });
  await new Promise<void>((resolve) => provider.listen(0, 'localhost', resolve));
  await page.goto('/e2e/pages/video.html');
  await page.mouse.click(1, 1); // a browser makes no sound before
  const video = await page.evaluateHandle(() => (globalThis as unknown as { video: VideoPage }).video);
  const url = `http://localhost:${(provider.address() as AddressInfo).port}/`;
  await video.evaluate(({ engine }, source) => engine.load(source), { url, isLive });
  return {
    video,
    url,
    // The tone is rounded to the nearest hundred, so 437 counts as 400 and 460 as 500; hertz has
    // to be a multiple of 100.
    hears: (hertz: number) =>
      expect
        .poll(() => video.evaluate(({ toneHz }) => Math.round((toneHz() ?? 0) / 100) * 100), {
          timeout: 15_000,
        })
        .toBe(hertz),
    reaches: (sec: number) =>
      expect.poll(() => video.evaluate(({ engine }) => engine.element.currentTime)).toBeGreaterThan(sec),
    close() {
      provider.close();
      // An answer that is still streaming would otherwise keep the server open.
      provider.closeAllConnections();
    },
  };
}
