import { defineConfig } from '@playwright/test';
import { findChromium } from './scripts/chromium';

export default defineConfig({
  testDir: 'e2e',
  globalSetup: './scripts/buildService',
  fullyParallel: true,
  workers: 4,
  // A busy machine is slow, not wrong.
  timeout: 60_000,
  expect: { timeout: 15_000 },
  reporter: process.env.CI ? 'line' : 'list',
  use: {
    viewport: { width: 960, height: 540 },
    launchOptions: { executablePath: findChromium() },
    trace: 'retain-on-failure',
  },
});
