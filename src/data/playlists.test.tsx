import { QueryClientProvider } from '@tanstack/react-query';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { useAuthStore } from '@/app/session';
import { NO_CATALOG, useCatalogStore } from './catalog/catalogStore';

const { list, snapshot } = vi.hoisted(() => ({
  list: vi.fn(async (): Promise<object[]> => []),
  snapshot: vi.fn(),
}));
vi.mock('@/api/api', () => ({ api: { playlists: { list }, catalog: { snapshot } } }));
vi.mock('@/native/frames', () => ({ afterInteractions: () => Promise.resolve() }));
const { queryClient } = await import('@/app/queryClient');
const { usePlaylists } = await import('./playlists');

function Waiting() {
  usePlaylists();
  return null;
}

test('a first list that is added on another device reaches a television that waits for it', async () => {
  snapshot.mockResolvedValue({ version: '1', categories: [], channels: [], movies: [], series: [] });
  useAuthStore.setState({ session: { token: 't', deviceId: 'd', userId: null, email: null } });
  useCatalogStore.setState({ ...NO_CATALOG, status: 'ready' });
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
  const root = createRoot(document.createElement('div'));
  root.render(
    <QueryClientProvider client={queryClient}>
      <Waiting />
    </QueryClientProvider>,
  );
  await vi.waitFor(() => expect(list).toHaveBeenCalledOnce());
  list.mockResolvedValue([{ id: 'first', contentHash: '1' }]);
  await vi.advanceTimersByTimeAsync(30_000);
  vi.useRealTimers();
  await vi.waitFor(() =>
    expect(useCatalogStore.getState()).toMatchObject({ status: 'ready', playlistId: 'first' }),
  );
  root.unmount();
});
