import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { test as base } from '@playwright/test';
import { startServer } from '../service/server';

type Control = {
  /** Tells the service to misbehave; see service/testControl.ts. */
  tell: (what: 'next' | 'socket' | 'clock' | 'revoke', how?: object) => Promise<void>;
  /** The requests since the last look. */
  requests: () => Promise<string[]>;
};

/** Each worker has a service of its own, and each test is a new device to it. */
export const test = base.extend<{ control: Control }, { serviceUrl: string }>({
  serviceUrl: [
    // biome-ignore lint/correctness/noEmptyPattern: the runner reads the names of what is needed
    async ({}, use) => {
      const dataDir = mkdtempSync(join(tmpdir(), 'quenvix-'));
      const { url, close } = await startServer({
        dataDir,
        port: 0,
        appDir: resolve('dist/test'),
        sample: 'small',
        forTests: true,
      });
      await use(url);
      await close();
      rmSync(dataDir, { recursive: true, force: true });
    },
    { scope: 'worker' },
  ],
  baseURL: ({ serviceUrl }, use) => use(serviceUrl),
  control: async ({ serviceUrl, request }, use) => {
    await use({
      tell: async (what, how) => void (await request.post(`${serviceUrl}/test/${what}`, { data: how ?? {} })),
      requests: async () => (await request.get(`${serviceUrl}/test/log`)).json(),
    });
  },
});
