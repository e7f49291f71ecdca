import { defineConfig } from 'vite';

/** The service as `npm start` runs it: built, it starts in a third of the time. */
export default defineConfig({
  build: {
    ssr: true,
    outDir: 'dist/service',
    rolldownOptions: {
      input: [
        'service/main.ts',
        'service/takeInProcess.ts',
        'service/shrinkProcess.ts',
        'service/fetchProcess.ts',
      ],
    },
  },
});
