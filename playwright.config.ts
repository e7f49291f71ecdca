import { defineConfig } from '@playwright/test';
import { findChromium } from './scripts/chromium';

/** Late in the evening nothing comes any more today, and at night nothing has been: the tests go where it is day. */
process.env.TZ = zoneAt(new Date().getUTCHours());

function zoneAt(hour: number): string {
  if (hour < 3) return 'Asia/Dubai';
  return hour < 20 ? 'UTC' : 'Pacific/Pitcairn';
}

export default defineConfig({
  testDir: 'e2e',
  globalSetup: './scripts/buildService',
  fullyParallel: true,
  workers: 4,
  // A busy machine is slow, not wrong.
  timeout: 60_000,
  expect: { timeout: 15_000 },
  // A race shows itself at the desk; a landing asks twice, and names what passed the second time only.
  retries: process.env.CI ? 1 : 0,
  reporter: process.env.CI ? 'line' : 'list',
  use: {
    viewport: { width: 960, height: 540 },
    launchOptions: { executablePath: findChromium() },
    trace: 'retain-on-failure',
  },
});
