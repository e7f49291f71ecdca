import { api } from '@/api/api';
import type { ProgressUpsertReq } from '@/api/contracts/userData';
import { ApiRequestError } from '@/api/http';
import { type OwnerScope, queryOwnerScope } from '@/app/ownerScope';
import { useAuthStore } from '@/app/session';
import { createWriteChain } from '@/app/writeChain';
import { keyValueStore } from '@/native/keyValueStore';

/** Where somebody is in a film or an episode. */
export type Place = ProgressUpsertReq['items'][number];

/** Once somebody else has signed in, the service would take what it is told for theirs. */
export const isOwnerNow = (owner: OwnerScope | null) => owner === ownerNow();

/**
 * Sends it now, or when its owner is back, and keeps it on the device until the service has it. Settles in any case.
 */
export async function sendPlace(place: Place, owner = ownerNow()): Promise<void> {
  const [isDone] = await Promise.all([isOwnerNow(owner) && send([place]), keepPlace(place, owner)]);
  if (isDone) await forget([place], owner);
}

/** For the moments between two reports: a television is switched off without a warning. */
export const keepPlace = (place: Place, owner = ownerNow()) =>
  change(owner, (places) =>
    [...places.filter(({ canonicalRef }) => canonicalRef !== place.canonicalRef), place].slice(-MAX_PLACES),
  );

/** Comes before each question for what was begun, or the answer would lead the user back. */
export async function sendKeptPlaces(): Promise<void> {
  const owner = ownerNow();
  const places = await read(keyOf(owner)).catch(() => []);
  if (places.length > 0 && (await send(places))) await forget(places, owner);
}

/** As many as the service takes at once. */
const MAX_PLACES = 100;

const writes = createWriteChain('keptPlaces');

const ownerNow = () => queryOwnerScope(useAuthStore.getState().session);
const keyOf = (owner: OwnerScope | null) => `tesk.places:${owner}`;

const read = async (key: string): Promise<Place[]> => JSON.parse((await keyValueStore.get(key)) ?? '[]');

function change(owner: OwnerScope | null, edit: (places: Place[]) => Place[]): Promise<void> {
  const key = keyOf(owner);
  const write = async () => keyValueStore.set(key, JSON.stringify(edit(await read(key))));
  return writes(write).catch(() => {}); // without storage, the next report has to do
}

/** A newer place in the same film stays. */
const forget = (sent: readonly Place[], owner: OwnerScope | null) =>
  change(owner, (places) =>
    places.filter(
      (place) =>
        !sent.some((old) => old.canonicalRef === place.canonicalRef && old.updatedAt === place.updatedAt),
    ),
  );

/** True when there is no use in sending them again. */
const send = (items: Place[]): Promise<boolean> =>
  api.userSync.progress({ items }).then(
    () => true,
    (error) => error instanceof ApiRequestError && error.status === 400,
  );
