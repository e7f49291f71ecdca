/*
 * Compares the service's slowest answers at rest with those given while film titles are being
 * matched. A child process plays the source of titles, while the service runs in this process on a
 * fresh directory. One playlist is stored, then phases with and without a source take turns, and
 * the same requests are timed in both.
 */
import { fork } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { startServer } from '../service/server';
import { createSources } from '../service/sources/source';
import { createDevice } from '../service/testService';

const TURNS = 6;
const TURN_MS = 1500;

/** How long the service's slowest answers take while 100,000 films are matched, against those at rest. */
async function matchingBeside(): Promise<string> {
  const dataDir = mkdtempSync(join(tmpdir(), 'bench-matching-'));
  // A process of its own, so that the work of the source doesn't take time from the thread on
  // which the service answers.
  const source = fork(fileURLToPath(new URL('./titleSource.ts', import.meta.url)), {
    execArgv: ['--import', 'tsx'],
  });
  // The child's first message is its address, so nothing can be asked of it before.
  const [url] = (await once(source, 'message')) as [string];
  const server = await startServer({ dataDir, port: 0, appDir: 'none', sample: 'off' });
  const { library, sources, closing, onStored } = server.service;
  try {
    const device = createDevice(server.url, 'bench-matching');
    await device.register();
    await device.call('POST', '/playlists', { name: 'Films', type: 'm3u', url: `${url}/list` });
    const { id } = await device.firstPlaylist();
    await device.call('GET', `/catalog/${id}/movies?limit=1`); // answered once it is stored
    const paths = ['/home', '/playlists', `/catalog/${id}/movies?limit=200`, '/search?q=tide', '/follows'];
    const answersFor = async (ms: number) => {
      const times: number[] = [];
      // The time decides when to stop, so a faster service gives more samples. It is looked at
      // between requests only; the last one may run over.
      for (const end = performance.now() + ms; performance.now() < end; ) {
        const startedAt = performance.now();
        // Asks the paths in turn, so that cheap and dear answers are mixed alike in both phases.
        await device.call('GET', paths[times.length % paths.length]!);
        times.push(performance.now() - startedAt);
      }
      return times;
    };
    const found = library.prepare<[], number>('select count(*) from finds').pluck();
    // For a clock that flies no limit is ever reached.
    const { titles } = createSources(
      { titles: { url, key: 'bench' } },
      () => performance.now() * 1e6,
      closing,
    );
    const [atRest, beside]: [number[], number[]] = [[], []];
    await answersFor(TURN_MS); // warms up
    // Rest and matching alternate, so that a slow spell of the machine or a growing database
    // doesn't fall on one side alone.
    for (let turn = 0; turn < TURNS; turn++) {
      // Without a source no new titles are asked for. The 300 ms after it aren't recorded, since
      // answers still on their way would spoil the rest.
      delete sources.titles;
      await answersFor(300); // what was asked is answered
      atRest.push(...(await answersFor(TURN_MS)));
      sources.titles = titles;
      // Puts matching in motion by reporting the playlist as stored once more. The source has to
      // be back in place before.
      onStored!(id);
      beside.push(...(await answersFor(TURN_MS)));
    }
    const [restMs, besideMs] = [slowest(atRest), slowest(beside)];
    // Six turns of 1.5 s make 9 s of matching, so 90,000 finds come to 10,000 a second.
    const perSecond = (1000 * found.get()!) / (TURNS * TURN_MS);
    return `the service's slowest answers while ${perSecond.toFixed(0)} titles a second are matched: ${besideMs.toFixed(1)} ms, ${(besideMs / restMs).toFixed(2)} of those at rest; at most 1.5`;
  } finally {
    source.disconnect();
    await server.close();
    rmSync(dataDir, { recursive: true, force: true });
  }
}

/** The 99th percentile. */
const slowest = (times: number[]) => times.sort((a, b) => a - b)[Math.floor(times.length * 0.99)]!;

export const matching = [matchingBeside];
