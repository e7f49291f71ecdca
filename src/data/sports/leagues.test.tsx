/*
 * Mounts a component that uses useLeaguePage, with the API mocked, and checks when standings and
 * teams are requested and which parts are offered. The visits share one query cache and one fake
 * clock, so each expectation builds on the ones before it and their order matters.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';

Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });

/**
 * `vi.mock` is moved above the imports, so the object its factory uses has to be hoisted too.
 */
const sports = vi.hoisted(() => ({
  leagueSchedule: vi.fn(async () => [{ id: 'f', state: 'NS' }]),
  leagueStandings: vi.fn(async (): Promise<object[]> => []),
  leagueTeams: vi.fn(async (): Promise<object[]> => []),
}));
vi.mock('@/api/api', () => ({ api: { sports, userSync: { follows: {} } } }));
vi.mock('./liveFixtures', () => ({ useLiveFixtures: (fixtures: unknown) => fixtures }));

const { queryClient } = await import('@/app/queryClient');
const { keys } = await import('@/app/queryKeys');
const { useLeaguePage } = await import('./schedule');

const offered = new Set<string>();

function League() {
  const { part, parts } = useLeaguePage('l');
  // A set keeps each distinct text that was rendered, including those from before an answer
  // arrived.
  offered.add(`${part} of ${parts.map(([name]) => name)}`);
  return null;
}

test('a table and teams that a league once lacked are asked for again once that is old, and then offered', async () => {
  vi.useFakeTimers();
  const visit = async (afterMs: number) => {
    await vi.advanceTimersByTimeAsync(afterMs);
    // Clears the calls of earlier visits, so that `asked` counts this one alone.
    vi.clearAllMocks();
    offered.clear();
    const root = createRoot(document.createElement('div'));
    await act(async () =>
      root.render(
        <QueryClientProvider client={queryClient}>
          <League />
        </QueryClientProvider>,
      ),
    );
    await act(() => vi.advanceTimersByTimeAsync(60_000)); // it isn't asked again and again
    await act(async () => root.unmount());
    const asked = [sports.leagueStandings, sports.leagueTeams].map(({ mock }) => mock.calls.length);
    return { asked, offered: [...offered] };
  };
  const [few, all] = ['upcoming of upcoming,finished', 'upcoming of upcoming,finished,standings,teams'];
  // With nothing cached, both parts are offered without a request.
  expect(await visit(0)).toEqual({ asked: [0, 0], offered: [all] });
  // Its viewer has looked at both.
  for (const key of [keys.leagueStandings('l'), keys.leagueTeams('l')]) queryClient.setQueryData(key, []);
  // The empty lists were stored just now, so they are still fresh: no request, and both parts are
  // gone.
  expect(await visit(0)).toEqual({ asked: [0, 0], offered: [few] });
  // Five minutes later the empty lists are old and each is requested once, but the answers are
  // empty again.
  expect(await visit(300_000)).toEqual({ asked: [1, 1], offered: [few] });
  sports.leagueStandings.mockResolvedValue([{}]);
  sports.leagueTeams.mockResolvedValue([{}]);
  // The old empty lists are rendered while the requests run, then the filled ones, so both texts
  // turn up.
  expect(await visit(300_000)).toMatchObject({ asked: [1, 1], offered: expect.arrayContaining([few, all]) });
  // Lists with something in them aren't requested again here, however old they are.
  expect(await visit(300_000)).toEqual({ asked: [0, 0], offered: [all] });
  vi.useRealTimers();
});
