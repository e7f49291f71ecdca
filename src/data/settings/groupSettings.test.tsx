/*
 * Renders the hook over a faked service whose stored preferences are ahead of the cached ones,
 * then hides both groups in one go. It passes only if the service ends up with both keys, each
 * once and in order.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import type { CategoryDto } from '@/api/contracts/catalog';
import type { PreferencesDto } from '@/api/contracts/userData';

/** Another device has hidden the first group, which this one hasn't heard. */
const service = vi.hoisted(() => ({ hiddenGroups: ['list:live:1'], pinnedGroups: [] as string[] }));
vi.mock('@/api/api', () => ({
  api: {
    userSync: {
      getPreferences: async () => service,
      putPreferences: async (preferences: PreferencesDto) => void Object.assign(service, preferences),
    },
  },
}));

const { queryClient } = await import('@/app/queryClient');
const { keys } = await import('@/app/queryKeys');
const { useGroupSettings } = await import('./groupSettings');

const groups = ['1', '2'].map((id) => ({ id, kind: 'live', name: id }) as CategoryDto);
let shown: ReturnType<typeof useGroupSettings> | undefined;

function Settings() {
  shown = useGroupSettings('list', groups);
  return null;
}

test('a group that two people hide at the same time is hidden', async () => {
  // The cache says that nothing is hidden, so toggling the first group means hiding it, though the
  // service already does.
  queryClient.setQueryData(keys.preferences, { hiddenGroups: [], pinnedGroups: [] });
  const root = createRoot(document.createElement('div'));
  root.render(
    <QueryClientProvider client={queryClient}>
      <Settings />
    </QueryClientProvider>,
  );
  await vi.waitFor(() => expect(shown).toBeDefined());
  // Both calls use the same render, so the second can't rely on the first one having been saved.
  for (const group of groups) shown!.toggle('hiddenGroups', group);
  await vi.waitFor(() => expect(service.hiddenGroups).toEqual(['list:live:1', 'list:live:2']));
  root.unmount();
});
