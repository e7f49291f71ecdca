/*
 * Runs inside the page: both web storages and the cookies go first, then the values of each
 * IndexedDB store, database after database, all joined by newlines.
 */
import type { Page } from '@playwright/test';

/** Everything that any storage of the browser holds, as text. */
export const storedText = (page: Page) =>
  page.evaluate(async () => {
    const texts = [JSON.stringify(localStorage), JSON.stringify(sessionStorage), document.cookie];
    for (const { name } of await indexedDB.databases()) {
      const db = await new Promise<IDBDatabase>((resolve) => {
        const request = indexedDB.open(name!);
        request.onsuccess = () => resolve(request.result);
      });
      for (const store of db.objectStoreNames) {
        const values = await new Promise<unknown[]>((resolve) => {
          const request = db.transaction(store).objectStore(store).getAll();
          request.onsuccess = () => resolve(request.result);
        });
        // JSON.stringify would write an ArrayBuffer as {}, so its bytes become characters of the
        // same codes: 72 and 105 read "Hi".
        const bytes = (value: unknown) =>
          value instanceof ArrayBuffer ? String.fromCharCode(...new Uint8Array(value)) : value;
        texts.push(JSON.stringify(values, (_key, value) => bytes(value)));
      }
      db.close();
    }
    return texts.join('\n');
  });
