import { defineConfig } from '@playwright/test';
import { findChromium } from './scripts/chromium';

export default defineConfig({
  testDir: 'e2e',
  fullyParallel: true,
  workers: 4,
  reporter: process.env.CI ? 'line' : 'list',
  use: {
    viewport: { width: 960, height: 540 },
    launchOptions: { executablePath: findChromium() },
    trace: 'retain-on-failure',
  },
});
