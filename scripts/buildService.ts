import { build } from 'vite';

/** Before tests: they run the service's source, but the processes beside it as built, which start sooner. */
export default async function buildService() {
  await build({ configFile: 'service/vite.config.ts', logLevel: 'warn' });
}
