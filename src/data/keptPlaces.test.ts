/*
 * Runs the keeping and sending of playback places against a mocked progress call; the device
 * storage and the session are not mocked here. Each start loads the modules anew, so what the next
 * one knows of earlier places has come from storage. The cases follow a place through a failed
 * request, a refusal and a change of user until it is forgotten.
 */
import { beforeEach, expect, test, vi } from 'vitest';

const progress = vi.hoisted(() => vi.fn<(_: { items: object[] }) => Promise<void>>());
vi.mock('@/api/api', () => ({ api: { userSync: { progress } } }));

type KeptPlaces = typeof import('./keptPlaces');

/** What is left of the app when the television is switched on again. */
async function start(): Promise<KeptPlaces> {
  vi.resetModules();
  // Also drops a lasting rejection that a test set for the former start.
  progress.mockReset().mockResolvedValue(undefined);
  return import('./keptPlaces');
}

const place = (film: number, positionSec: number) => ({
  kind: 'movie' as const,
  canonicalRef: `tmdb:${film}`,
  positionSec,
  durationSec: 600,
  updatedAt: new Date(positionSec * 1000).toISOString(),
});
/** Of the app as it runs now. */
const failure = async (status: number) => new (await import('@/api/http')).ApiRequestError(status, '', '');

// Whatever the previous test left for a signed-out user is sent, and so forgotten, before the next
// test begins.
beforeEach(async () => {
  await (await start()).sendKeptPlaces();
  progress.mockClear();
});

test('a place that the service didn’t get is sent at the next start, the latest of each film, and once', async () => {
  const first = await start();
  // Made only after the start: the code tests errors with instanceof, and each reload brings
  // another class.
  progress.mockRejectedValue(await failure(0));
  await first.sendPlace(place(1, 20));
  await first.sendPlace(place(3, 10));
  await first.keepPlace(place(2, 30));
  await first.keepPlace(place(1, 25));
  const next = await start();
  await next.sendKeptPlaces();
  await next.sendKeptPlaces();
  // Film 1 was kept first, but its newer place replaces the old one and goes to the end. The
  // second call finds nothing left to send.
  expect(progress.mock.calls).toEqual([[{ items: [place(3, 10), place(2, 30), place(1, 25)] }]]);
});

test.each([
  { name: 'taken', refusal: null },
  { name: 'refused for good', refusal: 400 },
])('a place that was $name isn’t sent again, but a newer one is', async ({ refusal }) => {
  const { sendPlace, keepPlace, sendKeptPlaces } = await start();
  if (refusal) progress.mockRejectedValueOnce(await failure(refusal));
  await sendPlace(place(1, 20));
  await sendKeptPlaces();
  expect(progress).toHaveBeenCalledTimes(1);

  let arrive = () => {};
  // The request stays open while a newer place is kept. Forgetting compares updatedAt as well as
  // the film, so the answer for 40 leaves 45 in storage.
  progress.mockReturnValueOnce(new Promise<void>((resolve) => (arrive = resolve)));
  const sent = sendPlace(place(1, 40));
  await keepPlace(place(1, 45));
  arrive();
  await sent;
  await sendKeptPlaces();
  expect(progress.mock.lastCall).toEqual([{ items: [place(1, 45)] }]);
});

test('the place of somebody who has left isn’t sent for the next one, but once they are back', async () => {
  const { sendPlace, sendKeptPlaces } = await start();
  // The owner isn't the one signed in, so the place is stored under that owner's key without a
  // request.
  await sendPlace(place(1, 20), 'user:gone');
  await sendKeptPlaces();
  expect(progress).not.toHaveBeenCalled();
  const { useAuthStore } = await import('@/app/session');
  useAuthStore.setState({ session: { userId: 'gone' } as never });
  await sendKeptPlaces();
  expect(progress.mock.calls).toEqual([[{ items: [place(1, 20)] }]]);
});
