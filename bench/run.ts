/*
 * Starts a service with a small sample in a fresh temporary folder and one browser, then calls the
 * measurements one after another with that browser and the service's address. Each gives back
 * text, which is printed as soon as it is there. All share the service and its data, so what one
 * stores there is still there for those after it.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { chromium } from '@playwright/test';
import { findChromium } from '../scripts/chromium';
import { startServer } from '../service/server';
import { browse } from './browse';
import { catalog } from './catalog';
import { channels } from './channels';
import { flings } from './flings';
import { focus } from './focus';
import { guide } from './guide';
import { matchDay } from './matchDay';
import { matching } from './matching';
import { panel } from './panel';
import { phoneLive } from './phoneLive';
import { phonePlayer } from './phonePlayer';
import { queryCache } from './queryCache';
import { search } from './search';
import { service as serviceMeasures } from './service';
import { takeIn } from './takeIn';
import { television } from './television';
import { titles } from './titles';

/** Each prints one line. What counts are the ratios within a line: times depend on the machine. */
const measurements = [
  ...focus,
  ...flings,
  ...queryCache,
  ...phoneLive,
  ...phonePlayer,
  ...catalog,
  ...television,
  ...channels,
  ...takeIn,
  ...browse,
  ...search,
  ...matchDay,
  ...guide,
  ...panel,
  ...titles,
  ...serviceMeasures,
  ...matching,
];

const dataDir = mkdtempSync(join(tmpdir(), 'quenvix-'));
const appDir = resolve('dist/test');
/**
 * Port 0 lets the system pick a free one, so the address is known only from service.url.
 */
const service = await startServer({ dataDir, port: 0, appDir, sample: 'small', forTests: true });
const browser = await chromium.launch({ executablePath: findChromium() });
// Awaited one by one, or they would compete for the processor and spoil each other's times.
for (const measure of measurements) console.log(await measure(browser, service.url));
await browser.close();
await service.close();
rmSync(dataDir, { recursive: true, force: true });
