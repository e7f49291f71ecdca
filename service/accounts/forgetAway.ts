import { withReserve } from '../reserve';
import type { Owner, Service } from '../service';
import { deleteBelongings } from './belongings';
import { forgetLetters } from './mailedCodes';
import { LIFE_MS } from './sessions';

const DAY_MS = 86_400_000;

/**
 * Removes devices whose session has ended by itself, and all that guests left on them: nobody can come back to it.
 * The same for letters whose codes have ended.
 */
export function forgetAway(service: Service) {
  const { db, now, dataDir, onClose } = service;
  const forget = db.transaction(() => {
    const gone = db
      .prepare<[number], Owner>(`delete from devices where lastSeenAt < ? returning 'device:' || id`)
      .pluck()
      .all(now() - LIFE_MS);
    if (gone.length > 0) deleteBelongings(service, gone);
  });
  const tryToForget = () => {
    try {
      withReserve(dataDir, () => {
        forget();
        forgetLetters(service);
      });
    } catch (error) {
      console.error(error); // the next day tries again
    }
  };
  tryToForget();
  const timer = setInterval(tryToForget, DAY_MS);
  onClose(() => clearInterval(timer));
}
