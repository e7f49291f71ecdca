/*
 * Renders the reminder against the app's real query client and replaces the playlists while the
 * daily mark is being written, to show that the message still appears.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { keyValueStore } from '@/native/keyValueStore';
import '@/i18n/i18n';
import { ExpiryReminder } from './ExpiryReminder';

test('a list that is refreshed while the day is being marked still gets its message', async () => {
  const playlist = { id: 'p', name: 'Living room', providerExpiresAt: new Date(0).toISOString() };
  queryClient.setQueryData(keys.playlists, [playlist]);
  const read = vi.spyOn(keyValueStore, 'get');
  const write = keyValueStore.set;
  // The real write starts first, then the new list makes the effect run again and read the store a
  // second time. Only after that second read may the first write resolve, so by then the first run
  // already counts as outdated and must show its message all the same.
  vi.spyOn(keyValueStore, 'set').mockImplementation(async (key, value) => {
    const written = write(key, value);
    queryClient.setQueryData(keys.playlists, [{ ...playlist, status: 'ready' }]);
    await vi.waitFor(() => expect(read).toHaveBeenCalledTimes(2));
    await written;
  });
  const root = createRoot(document.createElement('div'));
  root.render(
    <QueryClientProvider client={queryClient}>
      <ExpiryReminder />
    </QueryClientProvider>,
  );
  await vi.waitFor(() => expect(document.body.textContent).toContain('Living room'));
  root.unmount();
});
