import { resolve } from 'node:path';
import { startServer } from './server';
import { sampleAccount } from './world/provider';

const { PORT = '4100', HOST, DATA_DIR = '.data', SAMPLE = 'small', APP_DIR = 'dist/app' } = process.env;

const { url, service, close } = await startServer({
  port: Number(PORT),
  host: HOST,
  dataDir: resolve(DATA_DIR),
  appDir: resolve(APP_DIR),
  sample: SAMPLE === 'off' || SAMPLE === 'large' ? SAMPLE : 'small',
  forTests: process.env.FOR_TESTS === '1',
});

console.log(`\n  Quenvix is at ${url}\n`);
if (SAMPLE !== 'off') {
  const { url: provider, username, password } = sampleAccount(service);
  console.log(`  A sample provider to add by hand: ${provider} (user ${username}, password ${password})\n`);
}

for (const signal of ['SIGINT', 'SIGTERM'] as const)
  process.once(signal, () => void close().then(() => process.exit(0)));
