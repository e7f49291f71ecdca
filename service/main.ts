/*
 * Starts the service from the command line with settings from the environment and `.env`. Without
 * HOST it starts right here. With HOST, this process writes a file of trusted certificates and
 * runs the same program again as a child that trusts them; the parent then just passes on signals
 * and the exit code. Errors from either way end at one place, where known problems are told in a
 * sentence and others are thrown on.
 */
import { spawn } from 'node:child_process';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { publicHostOf } from './address';
import { certificateFile } from './certificate';
import { sampleAccount } from './sample/provider';
import { startServer } from './server';
import { keysOf } from './sources/keys';
import { sourcesLine } from './sourcesLine';
import { startProblem } from './startProblem';

// Variables that are already set win over the file. This must come before `settings` is read.
if (existsSync('.env')) process.loadEnvFile();
// One that is left empty isn't set.
const settings = Object.fromEntries(Object.entries(process.env).filter(([, value]) => value));
const { PORT = '4100', HOST, DATA_DIR = '.data', SAMPLE = 'small', APP_DIR = 'dist/app' } = settings;
const dataDir = resolve(DATA_DIR);
const trustedFile = join(dataDir, 'trusted.pem');

process.umask(0o077); // other users of this machine may not read what is kept here

try {
  // The child is given `trustedFile` in this variable and so takes the other branch; without this
  // comparison each child would start another.
  if (HOST && process.env.NODE_EXTRA_CA_CERTS !== trustedFile) await startTrustingItself(HOST);
  else await start();
} catch (error) {
  const problem = startProblem(error as Error, { dataDir, host: HOST, port: PORT });
  if (!problem) throw error;
  console.error(`\n  ${problem}\n`);
  process.exit(1);
}

async function start() {
  // `Number` alone would take "0x50" for 80. The code is the one Node gives for a bad port.
  if (!/^\d+$/.test(PORT)) throw Object.assign(new Error(), { code: 'ERR_SOCKET_BAD_PORT' });
  const { url, service, close } = await startServer({
    sourceKeys: keysOf(process.env),
    port: Number(PORT),
    host: HOST,
    dataDir,
    appDir: resolve(APP_DIR),
    sample: SAMPLE === 'off' || SAMPLE === 'large' ? SAMPLE : 'small',
    forTests: process.env.FOR_TESTS === '1',
  });

  console.log(`\n  Quenvix is at ${url}\n`);
  console.log(
    url.startsWith('https:')
      ? `  On a television or a phone, open ${new URL(url).host}\n  Each browser warns of it once, since the certificate is this machine's own: choose to go on.\n`
      : '  Televisions and phones reach it when it is started with HOST=0.0.0.0\n',
  );
  if (SAMPLE !== 'off') {
    const { url: provider, username, password } = sampleAccount(service);
    console.log(`  A sample provider to add by hand: ${provider} (user ${username}, password ${password})\n`);
  }
  void sourcesLine(service).then((line) => line && console.log(`  ${line}\n`));
  // The last tells that the process that started this one is gone, however it ended.
  for (const event of ['SIGINT', 'SIGTERM', 'disconnect'])
    process.on(event, () => void close().then(() => process.exit(0)));
}

/** The service is a guest of its own sample provider, and Node learns whom to trust only when it starts. */
async function startTrustingItself(host: string) {
  const { NODE_EXTRA_CA_CERTS: others = [] } = process.env;
  // `concat` takes both forms of `others`: a path adds one file, the empty array none.
  const trusted = [await certificateFile(dataDir, await publicHostOf(host))]
    .concat(others)
    .map((file) => readFileSync(file, 'utf8'));
  writeFileSync(trustedFile, trusted.join('\n'), { mode: 0o600 });
  // The `ipc` channel is what gives the child its `disconnect` event when this process is gone.
  const again = spawn(process.execPath, [...process.execArgv, ...process.argv.slice(1)], {
    stdio: ['inherit', 'inherit', 'inherit', 'ipc'],
    env: { ...process.env, NODE_EXTRA_CA_CERTS: trustedFile },
  });
  for (const signal of ['SIGINT', 'SIGTERM'] as const) process.on(signal, () => again.kill(signal));
  // The code is null when a signal ended the child, which is reported as 1.
  again.on('exit', (code) => process.exit(code ?? 1));
}
