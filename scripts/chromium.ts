import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

/** The browser that the tests drive: the one named in CHROMIUM, else one on the PATH, else Playwright's own. */
export function findChromium(): string | undefined {
  if (process.env.CHROMIUM) return process.env.CHROMIUM;
  const names = ['chromium', 'chromium-browser', 'google-chrome'];
  const folders = (process.env.PATH ?? '').split(delimiter);
  return folders.flatMap((folder) => names.map((name) => join(folder, name))).find(existsSync);
}
