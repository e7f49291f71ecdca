import { readdirSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import react from '@vitejs/plugin-react';
import { defineConfig, type Plugin } from 'vite';

const root = fileURLToPath(new URL('.', import.meta.url));
const servicePort = process.env.PORT ?? '4100';

/** The oldest that the app runs in: televisions keep the browser that they were sold with. */
const BROWSERS = ['chrome79', 'firefox132', 'safari15.4'];

/** Packages bring a file of their own for browsers. */
const EXTENSIONS = ['.web.tsx', '.web.ts', '.web.js', '.tsx', '.ts', '.mjs', '.js', '.json'];

const testPages = () =>
  readdirSync('e2e/pages')
    .filter((name) => name.endsWith('.html'))
    .map((name) => `e2e/pages/${name}`);

/** `--mode test` adds the pages that only browser tests and benchmarks open. */
export default defineConfig(({ mode }) => ({
  plugins: [react(), appAddress()],
  resolve: {
    alias: [
      { find: /^react-native$/, replacement: 'react-native-web' },
      { find: /^@\//, replacement: `${root}src/` },
    ],
    extensions: EXTENSIONS,
  },
  optimizeDeps: { rolldownOptions: { resolve: { extensions: EXTENSIONS } } },
  worker: { format: 'es' }, // it loads its decoders when they are needed
  define: { __DEV__: JSON.stringify(mode === 'development') },
  build: {
    outDir: mode === 'test' ? 'dist/test' : 'dist/app',
    emptyOutDir: true,
    target: BROWSERS,
    chunkSizeWarningLimit: 1200, // kB: the app comes from the home network
    rolldownOptions: {
      input: ['index.html', 'app.html', ...(mode === 'test' ? testPages() : [])],
      output: { codeSplitting: { groups: [{ name: 'texts', test: /i18n\/texts\// }] } },
    },
  },
  server: {
    port: 4101,
    proxy: Object.fromEntries(
      ['/api', '/provider', '/downloads', '/relay', '/ws'].map((path) => [
        path,
        { target: `http://localhost:${servicePort}`, ws: path === '/ws' },
      ]),
    ),
  },
}));

/** The service answers `/app` and `/account` with app.html; the development server has to be told. */
function appAddress(): Plugin {
  return {
    name: 'app-address',
    configureServer(server) {
      server.middlewares.use((request, _response, next) => {
        request.url = request.url?.replace(/^\/(app|account)(?=\?|$)/, '/app.html');
        next();
      });
    },
  };
}
