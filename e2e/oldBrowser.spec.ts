/*
 * Checks that the built app suits old browsers. The first test drives Chromium 85 from the first
 * run to a playing channel, and waits before each press until the expected text is there, since a
 * key sent too early would go to the former screen. The second only searches the built scripts and
 * needs no browser.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { expect } from '@playwright/test';
import sharp from 'sharp';
import { hasOldChromium, openInOldChromium } from './oldChromium';
import { test } from './service';

if (!hasOldChromium) console.log('Chromium 85 is only to be had for Linux on x64: its test is left out.');

test('televisions of 2022 lead from the first run to a channel that is seen', async ({ serviceUrl }) => {
  test.skip(!hasOldChromium);
  test.setTimeout(240_000); // the browser may have to be fetched
  const { evaluate, press, picture, close } = await openInOldChromium(`${serviceUrl}/app`);
  // The app is in a frame, which is scaled to the television's size.
  const shows = (selector: string, text: string) =>
    expect
      .poll(() => evaluate(`frames[0].document.querySelector('${selector}')?.innerText`), { timeout: 60_000 })
      .toContain(text);
  try {
    await shows('[aria-selected="true"]', 'English');
    await press('ArrowRight ArrowRight ArrowUp');
    await shows('[data-focused]', 'Skip setup');
    await press('Enter');
    await shows('body', 'Trending movies');
    await press('Escape');
    await shows('[data-focused]', 'Home');
    await press('ArrowDown Enter');
    await shows('[data-testid="channels"] [aria-selected]', 'Norvia');
    await press('ArrowRight Enter');
    // The lists are dark; the channel's picture is not.
    const brightness = async () => (await sharp(await picture()).stats()).channels[0]!.mean;
    // The mean of a colour channel lies between 0 and 255. It is asked for again and again, as the
    // picture comes only some time after Enter.
    await expect.poll(brightness, { timeout: 60_000 }).toBeGreaterThan(60);

    await evaluate('location = "/"'); // a computer's page, with a television on it
    // The text is still sought in the first frame, so this page too must hold the app there.
    await shows('body', 'Trending movies');
  } finally {
    await close();
  }
});

test('no script looks behind in a text, which Safari before 16.4 can’t', () => {
  const scripts = readdirSync('dist/test/assets').filter((name) => name.endsWith('.js'));
  // This finds (?<= and (?<! but passes over a named group such as (?<year>, which has neither
  // sign after the bracket.
  const looksBehind = (name: string) => /\(\?<[=!]/.test(readFileSync(`dist/test/assets/${name}`, 'utf8'));
  expect(scripts.filter(looksBehind)).toEqual([]);
});
