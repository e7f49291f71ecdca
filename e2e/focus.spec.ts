/*
 * Drives small scenes of one test page with keys, clicks and steps in the history, and checks
 * where the focus lands and who heard what. open chooses the scene, press sends a string of keys
 * with one letter each, expectFocus reads the marked control and takeLog reads what the page has
 * noted. Since reading the log also empties it, each check covers just what came after the one
 * before.
 */
import { expect, type Page } from '@playwright/test';
import { test } from './service';

/**
 * Characters that are not listed here are pressed as they are, so "RRo" is Right, Right, OK, while
 * "2" is the digit that a scene listens for.
 */
const KEYS: Record<string, string> = {
  U: 'ArrowUp',
  D: 'ArrowDown',
  L: 'ArrowLeft',
  R: 'ArrowRight',
  o: 'Enter',
  b: 'Escape',
};

async function open(page: Page, scene: string) {
  await page.goto(`/e2e/pages/focus.html?scene=${scene}`);
  await expect(page.locator('[data-focused]')).toBeVisible(); // it listens
}

async function press(page: Page, keys: string) {
  for (const key of keys) await page.keyboard.press(KEYS[key] ?? key);
}

/**
 * The locator must match exactly one element, so this also fails when two controls are marked at
 * once. It waits until the focus has arrived.
 */
const expectFocus = (page: Page, name: string) =>
  expect(page.locator('[data-focused]')).toHaveAttribute('data-testid', name);

/**
 * Call it once without a check to drop what earlier keys have left in the log.
 */
const takeLog = (page: Page) =>
  page.evaluate(() => (globalThis as unknown as { takeLog: () => string }).takeLog());

// Each test starts on a. In RRDRULLD the way leads to c, d and e, then up, left and down again: it
// ends on e and not on d, because the lower row remembers.
for (const [keys, focused] of [
  ['', 'a'],
  ['RR', 'c'],
  ['RRD', 'd'], // a row with a memory that nobody has visited begins at its first
  ['RRDRULLD', 'e'], // and then remembers
  ['DD', 'd'], // trapped, though there is a row below
] as const) {
  test(`guides: ${keys || 'at the start'} → ${focused}`, async ({ page }) => {
    await open(page, 'guides');
    await expectFocus(page, 'a');
    await press(page, keys);
    await expectFocus(page, focused);
  });
}

// In oRooRL the first OK moves the focus to b, and Right leads to the busy control. OK switches
// that off, the next OK does nothing, and Right and then Left skip it on the way back to b.
for (const [keys, focused] of [
  ['R', 'last'], // named, though b stands beside it
  ['L', 'a'], // names itself
  ['o', 'b'], // turned preferred
  ['oRR', 'last'],
  ['oRooRL', 'b'], // switched off while it had the focus: it keeps it, and then is passed over
] as const) {
  test(`aims: ${keys} → ${focused}`, async ({ page }) => {
    await open(page, 'aims');
    await expectFocus(page, 'a');
    await press(page, keys);
    await expectFocus(page, focused);
    // OK was pressed twice on it, but only the first press may count.
    if (keys.includes('oo')) expect(await takeLog(page)).toBe('press:busy');
  });
}

test.describe('the focused target goes', () => {
  // Leaves the focus on d with e visited before it, so a test can tell "what is remembered" from
  // "what was focused last".
  test.beforeEach(async ({ page }) => {
    await open(page, 'leaving');
    await expectFocus(page, 'e'); // preferred when first drawn
    await press(page, 'L');
    await expectFocus(page, 'd');
  });

  test('unmounted: the focus goes to what its guide remembers', async ({ page }) => {
    await press(page, '2');
    await expectFocus(page, 'e');
  });

  test('everything hidden: the focus comes back with it', async ({ page }) => {
    await press(page, '5');
    // The mark has to be gone before the next key brings everything back, or the check for d could
    // pass on the old state.
    await expect(page.locator('[data-focused]')).toHaveCount(0);
    await press(page, '0');
    await expectFocus(page, 'd');
  });

  for (const [name, key] of [
    ['hidden', '1'],
    ['frozen', '3'],
  ] as const) {
    test(`${name}: the focus goes to what is left, and a request waits until it shows`, async ({ page }) => {
      await press(page, key);
      await expect(page.locator('[data-focused]')).toHaveAttribute('data-testid', /[ab]/);
      // Asks for the focus on d while d can't take it. The focus must not move now, but go there
      // once 0 brings d back.
      await press(page, '4');
      await expect(page.locator('[data-focused]')).toHaveAttribute('data-testid', /[ab]/);
      await press(page, '0');
      await expectFocus(page, 'd');
    });
  }
});

test('keys reach the stream before they act, and an opened menu does not get the same OK', async ({
  page,
}) => {
  await open(page, 'keys');
  await expectFocus(page, 'open');
  await press(page, 'o');
  await expectFocus(page, 'first');
  // The OK that opened the menu must not also press its first entry, which would add "press:first"
  // here.
  expect(await takeLog(page)).toBe('select');
  await press(page, 'o');
  expect(await takeLog(page)).toBe('select press:first');
  await press(page, 'RR'); // over the one that is switched off
  await expectFocus(page, 'last');
});

test('a long OK is no press, and held keys say so', async ({ page }) => {
  await open(page, 'keys');
  await press(page, 'R');
  await expectFocus(page, 'long');
  // Drops what the arrow has logged.
  await takeLog(page);
  // Held without a release until the long press is told; the release then adds its own entry, but
  // no "press:long".
  await page.keyboard.down('Enter');
  // Each poll empties the log, so both entries have to come between two reads.
  await expect.poll(() => takeLog(page)).toBe('longSelect:0 long:long');
  await page.keyboard.up('Enter');
  expect(await takeLog(page)).toBe('longSelect:1');
  await press(page, 'o');
  expect(await takeLog(page)).toBe('select press:long');
  await press(page, 'R');
  await takeLog(page);
  // Further downs without an up are sent as repeats, which is how a held key looks to the page.
  for (let i = 0; i < 3; i++) await page.keyboard.down('ArrowLeft');
  expect(await takeLog(page)).toBe('left repeat repeat');
  await expectFocus(page, 'open');
});

test('channel and colour keys come once a press, apart from the stream', async ({ page }) => {
  await open(page, 'keys');
  await page.keyboard.down('PageUp');
  // The key is still held, so this is a repeat and must not change the channel again.
  await page.keyboard.down('PageUp');
  await page.keyboard.press('F3');
  expect(await takeLog(page)).toBe('channelUp yellow');
  await page.evaluate(() => {
    // The keyboard of the test has no names for these keys, so the events are made in the page and
    // carry only the code.
    for (const keyCode of [427, 428, 10252]) dispatchEvent(new KeyboardEvent('keydown', { keyCode })); // Samsung's
  });
  expect(await takeLog(page)).toBe('channelUp channelDown playPause');
});

test('Back asks the newest first, and ignores a held key', async ({ page }) => {
  await open(page, 'back');
  await page.keyboard.down('Escape');
  await page.keyboard.down('Escape');
  // One press asked the panel and then the page behind it; the repeat added nothing.
  expect(await takeLog(page)).toBe('back:panel back:page');
});

test('a modal takes the focus and Back, and keeps out what asks for focus below it', async ({ page }) => {
  await open(page, 'back');
  await expectFocus(page, 'open');
  await press(page, 'o');
  await expectFocus(page, 'yes');
  await page.waitForTimeout(150); // a control below turns preferred meanwhile
  await press(page, 'RRD');
  await expectFocus(page, 'no');
  await press(page, 'b');
  await expectFocus(page, 'open');
  expect(await takeLog(page)).toBe(''); // the page's own listeners were not asked
});

test('under a message nobody hears a key, but for the end of one that was held', async ({ page }) => {
  await open(page, 'message');
  await page.keyboard.down('ArrowLeft');
  await expectFocus(page, 'yes');
  // The key went down before the message opened, so its end still goes to the one who heard its
  // beginning, who would otherwise wait for it forever.
  await page.keyboard.up('ArrowLeft');
  expect(await takeLog(page)).toBe('longLeft:0 longLeft:1');
  await page.keyboard.type('7');
  await press(page, 'RD');
  await page.keyboard.press('PageUp');
  await expectFocus(page, 'no');
  // PageUp is not in the log: channel keys don't get through either.
  expect(await takeLog(page)).toBe('message:7 message:right message:down');
  await press(page, 'b');
  await page.keyboard.type('7');
  expect(await takeLog(page)).toBe('7');
});

test('arrows pass over a text field until OK starts the editing', async ({ page }) => {
  await open(page, 'back');
  const field = page.getByTestId('field');
  // The field now has the focus of the remote, but not that of the browser, so typing would not
  // reach it.
  await press(page, 'RR');
  await expect(field).not.toBeFocused();
  await press(page, 'RL');
  await press(page, 'o');
  await expect(field).toBeFocused();
  await page.keyboard.type('abd');
  // While editing, Left moves the caret: from behind "abd" to before the "d", so that "c" makes
  // "abcd".
  await press(page, 'L');
  await page.keyboard.type('c');
  await expect(field).toHaveValue('abcd');
  await press(page, 'b');
  await expect(field).not.toBeFocused();
  // Back has ended the editing and nothing more; the panel and the page were not asked.
  expect(await takeLog(page)).toBe('');
  await press(page, 'R');
  await expectFocus(page, 'after');
});

test('a focused control is scrolled into sight', async ({ page }) => {
  await open(page, 'scroll');
  await press(page, 'DDDDDDDDDD');
  await expectFocus(page, 's10');
  await expect(page.getByTestId('s10')).toBeInViewport({ ratio: 0.9 });
});

test('a click focuses and presses', async ({ page }) => {
  await open(page, 'guides');
  await page.getByTestId('h').click();
  await expectFocus(page, 'h');
  expect(await takeLog(page)).toBe('press:h');
});

test('what opens over a page takes the focus, and gives it back to where it was', async ({ page }) => {
  await open(page, 'layers');
  await expectFocus(page, 'a');
  await press(page, 'RRo');
  await expectFocus(page, 'x');
  // Down and Up must not lead out of the layer to the page beneath.
  await press(page, 'RDU');
  await expectFocus(page, 'y');
  await press(page, 'b');
  await expectFocus(page, 'open');
});

test('OK held a little long still starts the editing', async ({ page }) => {
  await open(page, 'back');
  await press(page, 'RR');
  // One down and four repeats, quick enough not to become a long press.
  for (let i = 0; i < 5; i++) await page.keyboard.down('Enter');
  await page.keyboard.up('Enter');
  await page.keyboard.type('a');
  await expect(page.getByTestId('field')).toHaveValue('a');
  await press(page, 'D');
  await expect(page.getByTestId('field')).not.toBeFocused();
});

const count = (page: Page) => page.getByTestId('count');

test('on a phone the browser’s Back closes the newest of what taps have opened, and then leaves', async ({
  page,
}) => {
  // Gives the history a page before the scene, to which the last Back can leave.
  await page.goto('/e2e/pages/device.html');
  await open(page, 'opening&device=phone');
  for (let i = 0; i < 3; i++) await page.getByTestId('open').click();
  await page.goBack();
  await expect(count(page)).toHaveText('2');
  await page.getByTestId('close').click(); // leaves its step behind
  await expect(count(page)).toHaveText('1');
  // Has to close the last one, even though the tap on "close" has left a step too many in the
  // history.
  await page.evaluate(() => history.back());
  await expect(count(page)).toHaveText('0');
  await page.goBack();
  await expect(page).toHaveURL(/device.html/);
});

test('a television’s Back is heard as a key, as a step back in the history, and once as both', async ({
  page,
}) => {
  await open(page, 'opening');
  await press(page, 'ooooo');
  // "both" sends the key and the step for one press, as some sets do, and may close only one.
  const back = (how: 'key' | 'step' | 'both') =>
    page.evaluate((by) => {
      if (by !== 'step') dispatchEvent(new KeyboardEvent('keydown', { keyCode: 461 }));
      if (by !== 'key') history.back();
    }, how);
  await back('step');
  await expect(count(page)).toHaveText('4');
  // The page has to put its step back before the next Back; without it that would leave the page.
  await expect.poll(() => page.evaluate(() => history.state)).toBe(1); // nobody has pressed a key since
  await back('step');
  await expect(count(page)).toHaveText('3');
  await back('key');
  await expect(count(page)).toHaveText('2');
  await back('both');
  // By now the step has been dealt with as well, so had it counted a second time, 0 would stand
  // below.
  await expect.poll(() => page.evaluate(() => history.state)).toBe(1);
  await expect(count(page)).toHaveText('1');
});

test('on a phone a touch edits, and the browser’s Back is Back', async ({ page }) => {
  await open(page, 'back&device=phone');
  await page.getByTestId('field').click();
  await page.keyboard.type('ab');
  await expect(page.getByTestId('field')).toHaveValue('ab');
  // The second round shows that Back is still heard after the first has used up a step.
  for (let i = 0; i < 2; i++) {
    await page.evaluate(() => history.back());
    await expect.poll(() => takeLog(page)).toBe('back:panel back:page');
  }
});
