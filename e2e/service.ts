import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { test as base } from '@playwright/test';
import { lastMailedCode } from '../service/lastMailedCode';
import { startServer } from '../service/server';
import { endFirstRun } from './tv';

export type Control = {
  /** Tells the service to misbehave; see service/testControl.ts. */
  tell: (what: 'next' | 'socket' | 'clock' | 'revoke', how?: object) => Promise<void>;
  /** The requests since the last look. */
  requests: () => Promise<string[]>;
  /** The code in the last letter to anybody. */
  mailedCode: () => string;
};

type Service = { url: string; dataDir: string };

/** Without the sample it has no list, and nothing else of anybody's. */
export async function withService(sample: 'small' | 'off', use: (service: Service) => Promise<void>) {
  const dataDir = mkdtempSync(join(tmpdir(), 'quenvix-'));
  const appDir = resolve('dist/test');
  const { url, close } = await startServer({ dataDir, port: 0, appDir, sample, forTests: true });
  await use({ url, dataDir });
  await close();
  rmSync(dataDir, { recursive: true, force: true });
}

/** Each worker has a service of its own, and each test is a new device to it, though one that was set up. */
export const test = base.extend<
  { control: Control; isUnpacked: boolean },
  { service: Service; serviceUrl: string }
>({
  isUnpacked: [false, { option: true }],
  context: async ({ context, isUnpacked }, use) => {
    if (!isUnpacked) await endFirstRun(context);
    await use(context);
  },
  page: async ({ page }, use) => {
    await use(page);
    // An answer that a test was changing can still be on its way when the test is over.
    await page.unrouteAll({ behavior: 'ignoreErrors' });
  },
  // biome-ignore lint/correctness/noEmptyPattern: the runner reads the names of what is needed
  service: [({}, use) => withService('small', use), { scope: 'worker' }],
  serviceUrl: [({ service }, use) => use(service.url), { scope: 'worker' }],
  baseURL: ({ serviceUrl }, use) => use(serviceUrl),
  control: async ({ service, request }, use) => {
    await use({
      tell: async (what, how) =>
        void (await request.post(`${service.url}/test/${what}`, { data: how ?? {} })),
      requests: async () => (await request.get(`${service.url}/test/log`)).json(),
      mailedCode: () => lastMailedCode(service.dataDir),
    });
    await request.delete(`${service.url}/test/next`); // the next test has the same service
  },
});
