/*
 * Checks how the address of a logo depends on the API base: under an https base an http picture
 * goes through the image service, under an http base it is only trimmed.
 */
import { expect, test, vi } from 'vitest';

const { base } = vi.hoisted(() => ({ base: { url: '' } }));
vi.mock('@/api/http', () => ({ DEFAULT_API_BASE: '', getApiBase: async () => base.url }));

test.each([
  {
    page: 'https://192.168.1.5:4100',
    loads: 'https://192.168.1.5:4100/api/v1/img?u=http%3A%2F%2Ftv.example%2F1.png&w=300',
  },
  { page: 'http://localhost:4100', loads: 'http://tv.example/1.png' },
])('a logo with an http address loads on $page', async ({ page, loads }) => {
  base.url = `${page}/api/v1`;
  // The images module reads the base once, as it loads, so each case needs a fresh copy.
  vi.resetModules();
  const { artUrl } = await import('./images');
  await Promise.resolve();
  expect(artUrl(' http://tv.example/1.png ')).toBe(loads);
  expect(artUrl('https://tv.example/1.png')).toBe('https://tv.example/1.png');
});
