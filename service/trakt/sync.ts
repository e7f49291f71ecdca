import type { TraktSyncRes } from '../../src/api/contracts/integrations';
import { oneAtATime } from '../oneAtATime';
import type { Owner, Service } from '../service';
import { needAccount, updateAccount } from './account';
import { receive } from './receiving';
import { inTurn, noteMissingMarks, sendMarks, sendScrobbles } from './sending';

const syncing = oneAtATime<Owner, TraktSyncRes>();

export const syncOnce = (service: Service, owner: Owner) =>
  syncing(owner, () => inTurn(owner, () => exchange(service, owner)));

/**
 * What failed may have arrived all the same, and each mark adds another play: so it is looked up there before
 * it is sent again.
 */
export function syncWhatWaits(service: Service) {
  if (!service.sources.trakt) return;
  const owners = service.db
    .prepare<[], Owner>(
      `select owner from traktScrobbles union select owner from traktMarks where state <> 'both'`,
    )
    .pluck()
    .all();
  for (const owner of owners) syncOnce(service, owner).catch(() => {}); // tried again in a minute
}

/** What was done here goes first, or what comes would undo it. */
async function exchange(service: Service, owner: Owner): Promise<TraktSyncRes> {
  await sendScrobbles(service, owner);
  await sendMarks(service, owner, 'remove');
  const { activities, watchedImported, progressImported } = await receive(service, owner);
  needAccount(service, owner);
  const lastSyncedAt = service.now();
  updateAccount(service, owner, { activities, lastSyncedAt });
  noteMissingMarks(service, owner);
  await sendMarks(service, owner, 'add');
  return { lastSyncedAt: new Date(lastSyncedAt).toISOString(), watchedImported, progressImported };
}
