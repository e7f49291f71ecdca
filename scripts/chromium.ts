import { execSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { chromium } from '@playwright/test';

/** The browser that the tests drive: the one named in CHROMIUM, else one on this machine, else a new one. */
export function findChromium(): string {
  const found = process.env.CHROMIUM ?? installed();
  if (found) return found;
  console.log('No Chromium here; installing one.');
  // Debian's own brings the libraries that it needs; Playwright's needs no rights.
  const isDebianRoot = process.getuid?.() === 0 && onPath('apt-get');
  const install = isDebianRoot
    ? 'apt-get update -qq && apt-get install -y -qq chromium'
    : 'npx playwright install chromium';
  execSync(install, { stdio: ['ignore', 'ignore', 'inherit'] });
  return installed() ?? chromium.executablePath();
}

const installed = () =>
  onPath('chromium', 'chromium-browser', 'google-chrome') ?? [chromium.executablePath()].find(existsSync);

const onPath = (...names: string[]) =>
  (process.env.PATH ?? '')
    .split(delimiter)
    .flatMap((folder) => names.map((name) => join(folder, name)))
    .find(existsSync);
