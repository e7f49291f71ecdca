/*
 * Runs the built service as a process of its own and fetches a page from it.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import { expect, onTestFinished, test } from 'vitest';

test('as `npm start` builds it, the service starts and finds its files', async () => {
  const dataDir = mkdtempSync(join(tmpdir(), 'built-'));
  // The empty HOST counts as not set, and port 0 lets the system choose a free one, which is why
  // the address is read from the output.
  const service = spawn(process.execPath, ['dist/service/main.js'], {
    env: { ...process.env, HOST: '', PORT: '0', SAMPLE: 'off', DATA_DIR: dataDir },
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  // Listens before the kill, or the exit could be missed.
  const ended = once(service, 'exit');
  onTestFinished(async () => {
    service.kill();
    await ended;
    rmSync(dataDir, { recursive: true, force: true });
  });
  let url = '';
  for await (const line of createInterface(service.stdout)) {
    url = /at (http\S+)/.exec(line)?.[1] ?? '';
    if (url) break;
  }
  const terms = await fetch(`${url}/terms`);
  expect(await terms.text()).toContain('<svg');
});
