import { expect, test } from 'vitest';
import { i18n } from './i18n';

const sources = import.meta.glob<string>(['/src/**/*.{ts,tsx}', '/service/**/*.ts', '!/**/*.test.*'], {
  query: '?raw',
  import: 'default',
  eager: true,
});

/** Also finds keys that are chosen by a condition, kept in a constant or sent by the service. */
test('every text that the code names is there', () => {
  const sections = Object.keys(i18n.getResourceBundle('en', 'translation')).join('|');
  const named = new RegExp(`(['"])((?:${sections})\\.[\\w.]+)\\1`, 'g');
  const missing = Object.entries(sources).flatMap(([file, source]) =>
    [...source.matchAll(named)]
      .map(([, , key]) => key!)
      .filter((key) => !i18n.exists(key))
      .map((key) => `${file}: ${key}`),
  );
  expect(missing).toEqual([]);
});
