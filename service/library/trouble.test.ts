/*
 * Puts one running service through a row of failures and checks after each that another subscriber
 * still gets a list. All tests share the service and the provider's `answers`, where a path or an
 * action leads to a fixed reply or to a function that writes the response itself. An answer stays
 * until it is overwritten, so a test that spoils something the next subscriber needs has to put it
 * back before it ends.
 */
import { readdirSync, rmSync, writeFileSync } from 'node:fs';
import type { ServerResponse } from 'node:http';
import { join } from 'node:path';
import { describe, expect, test, vi } from 'vitest';
import { CatalogSnapshotRes } from '../../src/api/contracts/catalog';
import { EpgTableRes } from '../../src/api/contracts/guide';
import { testService } from '../testService';
import { newSubscriber, testProvider } from './testProvider';

const provider = testProvider();
const { answers } = provider;

const { url, dataDir, inside, now, moveClock } = testService('off');

const newDevice = (name: string) => newSubscriber(url(), provider.url(), `trouble-${name}`);
const addList = async (name: string) => {
  const tv = await newDevice(name);
  await tv.add({ type: 'm3u', url: `${provider.url()}/list` });
  return tv;
};
/**
 * Lists are taken in behind the request, so the status is polled. The result has to be awaited, or
 * nothing is checked.
 */
const becomes = (tv: Awaited<ReturnType<typeof newDevice>>, status: object) =>
  expect.poll(() => tv.firstPlaylist()).toMatchObject(status);

const list = (entry: string) => `#EXTM3U\n#EXTINF:-1 ${entry}\nhttp://tv.example/1\n`;

/** After it, somebody else's list gets ready. */
const survives = (name: string, trouble: () => Promise<void>) =>
  test(name, async ({ task }) => {
    await trouble();
    const other = await newDevice(`other-${task.id}`);
    // Needed after the login test, whose oversized answer is still set and would make this account
    // fail too.
    answers['/player_api.php'] = { user_info: { auth: 1 } };
    expect(await other.channels(await other.addAccount())).toEqual(['One', '24']);
  });

describe("somebody else's list gets ready in spite of", () => {
  // The first test here: later a process is there already.
  survives('a service that may start no process', async () => {
    const { execPath } = process;
    // Nothing can be started from this path. It is put back only once the error shows, since a
    // process started earlier would hide the failure, and the next subscriber needs one that
    // starts.
    process.execPath = '/nowhere/node';
    const tv = await newDevice('processes');
    await tv.addAccount();
    await becomes(tv, { status: 'error', syncError: 'errors.playlist_sync_failed' });
    process.execPath = execPath;
  });

  survives('a provider that begins a list and never ends it, until that one is removed', async () => {
    let isOpen = false;
    answers['/list'] = (response: ServerResponse) => {
      isOpen = true;
      response.on('close', () => {
        isOpen = false;
      });
      // The response is begun but not ended, so the download hangs until the service closes the
      // connection.
      response.write('#EXTM3U\n');
    };
    const tv = await addList('silent');
    await becomes(tv, { status: 'syncing' });
    const other = await newDevice('beside');
    expect(await other.channels(await other.addAccount())).toEqual(['One', '24']);
    // Shows that the other list got ready while this download was still hanging, not after it.
    expect(isOpen).toBe(true);
    await tv.call('DELETE', `/playlists/${(await tv.firstPlaylist()).id}`);
    // Removing the playlist has to break off its download; the close reaches the provider a little
    // later.
    await expect.poll(() => isOpen).toBe(false);
  });

  survives('a list that is added again with another password, while the first is waited for', async () => {
    let asked = 0;
    answers['/list'] = (response: ServerResponse) => {
      asked++;
      response.write('#EXTM3U\n');
    };
    const tv = await newDevice('typed-again');
    const address = `${provider.url()}/list?password=`;
    const id = await tv.add({ type: 'm3u', url: `${address}mistyped` });
    await expect.poll(() => asked).toBe(2); // to try it, and to take it in
    // Changed only after both requests hang, so the mistyped address can't get this list. The
    // ready status below must come from the second attempt.
    answers['/list'] = list(',Mine');
    // The same id means that the password is no part of what tells playlists apart: the existing
    // one is updated.
    expect(await tv.add({ type: 'm3u', url: `${address}right` })).toBe(id);
    await becomes(tv, { status: 'ready', counts: { channels: 1 } });
  });

  survives('a list with a line of 300,000 letters, and one with 10,000 equal entries', async () => {
    answers['/list'] = list(`${'a'.repeat(300_000)},Long`);
    const tv = await addList('long');
    await becomes(tv, { status: 'ready', counts: { channels: 1 } });
    // The header is repeated along with the entry, so it also turns up in the middle of the list.
    answers['/list'] = list(',Same').repeat(10_000);
    await tv.refresh('ready');
    // The set holds for however many of the equal entries are kept, as long as they share one
    // name.
    expect(new Set(await tv.channels((await tv.firstPlaylist()).id)).size).toBe(1);
  });

  survives('a list that is too large, which is left alone until somebody asks for it', async () => {
    let asked = 0;
    answers['/list'] = (response: ServerResponse) => {
      asked++;
      // 7 letters times 2,000,000 make 14 MB without a single line break.
      response.end('#EXTINF'.repeat(2_000_000));
    };
    const tv = await addList('endless-line');
    await becomes(tv, { status: 'error', syncError: 'errors.playlist_too_large' });
    const before = asked;
    const { id } = await tv.firstPlaylist();
    expect((await tv.call('GET', `/catalog/${id}/snapshot`)).message).toBe('errors.playlist_too_large');
    // Opening the catalog reports the stored error and must not fetch the list again; the refresh
    // below does.
    expect(asked).toBe(before);
    answers['/list'] = list(',Short');
    await tv.refresh('ready');
  });

  survives('a guide that fails, and is asked for again', async () => {
    let isAsked = false;
    answers['/guide'] = (response: ServerResponse) => {
      isAsked = true;
      response.writeHead(500).end();
    };
    answers['/list'] =
      `#EXTM3U x-tvg-url="${provider.url()}/guide"\n#EXTINF:-1 tvg-id="one",One\nhttp://tv.example/1\n`;
    // The spy lets timers run as usual and notes their callbacks. It has to be there before the
    // list is added, or the retry could be missed.
    const rest = vi.spyOn(globalThis, 'setTimeout');
    const tv = await addList('guide');
    const { id } = await tv.firstPlaylist();
    const snapshot = await tv.get(CatalogSnapshotRes, `/catalog/${id}/snapshot`);
    const extId = snapshot.current ? '' : snapshot.channels[0]!.extId;
    const table = () => tv.get(EpgTableRes, `/catalog/${id}/epg/table?channelExtId=${extId}`);
    await expect.poll(async () => (await table()).pending).toBe(false);
    expect(isAsked).toBe(true);
    // 2026-01-31T22:30:00.000Z becomes 20260131223000, which the guide reader takes as UTC since
    // no zone follows.
    const start = new Date().toISOString().replace(/[-:T]|\..*/g, '');
    answers['/guide'] = `<tv><programme channel="one" start="${start}"><title>Late</title></programme></tv>`;
    // Ten minutes later.
    await expect.poll(() => rest.mock.calls.filter(([, ms]) => ms === 600_000).length).toBe(1);
    // Runs the noted retry by hand instead of waiting for it. The good guide is already in place
    // by now.
    rest.mock.calls.find(([, ms]) => ms === 600_000)![0]();
    rest.mockRestore();
    await expect.poll(async () => (await table()).entries.map(({ title }) => title)).toEqual(['Late']);
  });

  survives('a login that goes on for megabytes', async () => {
    const tv = await newDevice('login');
    // The login itself is accepted, so only the size can refuse it: 6 MB against the limit of
    // 1,000,000 bytes for such an answer.
    answers['/player_api.php'] = { user_info: { auth: 1 }, more: 'x'.repeat(6_000_000) };
    expect(await tv.addAccount()).toBe('errors.playlist_too_large');
  });

  survives(
    'a disk without room for a list, nor for its status, nor for a reminder that falls due',
    async () => {
      const tv = await newDevice('disk');
      await tv.addAccount();
      await becomes(tv, { status: 'ready' });
      const fireAt = new Date(now() + 60_000).toISOString();
      expect((await tv.call('POST', '/reminders', { title: 'Late', fireAt })).status).toBe(200);
      const { db } = inside();
      // A refused write leaves no trace in the database, so the attempt is recognised by the SQL
      // handed to prepare.
      const written = vi.spyOn(db, 'prepare');
      const isTried = (sql: string) => () => written.mock.calls.some(([text]) => text.includes(sql));
      // SQLite now refuses changes but still reads. The account and the reminder had to be stored
      // before this.
      db.pragma('query_only = on');
      expect((await tv.call('POST', `/playlists/${(await tv.firstPlaylist()).id}/refresh`)).status).toBe(204);
      await expect.poll(isTried("set status = 'error'")).toBe(true);
      await moveClock(60_000);
      await expect.poll(isTried("set status = 'fired'")).toBe(true);
      written.mockRestore();
      // The reminder was tried but could not be marked, so it must still count as scheduled.
      expect((await tv.call('GET', '/reminders')).body).toMatchObject({ items: [{ status: 'scheduled' }] });
      db.pragma('query_only = off');
      // Nobody asks again here: both states that could not be written have to be made up for once
      // writing works.
      await becomes(tv, { status: 'error', syncError: 'errors.playlist_sync_failed' });
      await expect
        .poll(async () => (await tv.call('GET', '/reminders')).body)
        .toMatchObject({ items: [{ status: 'fired' }] });
    },
  );

  survives(
    'a disk that fills up while a list is stored, which leaves nothing there but the former one',
    async () => {
      const tv = await newDevice('half-stored');
      const id = await tv.addAccount();
      await tv.channels(id);
      await becomes(tv, { status: 'ready' });
      // Files that belong to this playlist. Equal names before and after show that the failed run
      // left none behind.
      const packed = () => readdirSync(join(dataDir(), 'catalogs')).filter((name) => name.startsWith(id));
      const before = packed();
      const { library } = inside();
      // Makes each insert into items fail, so the refresh breaks while storing, after the provider
      // has answered.
      library.exec(`create trigger full before insert on items begin select raise(abort, 'full'); end`);
      const channels = answers.get_live_streams;
      answers.get_live_streams = [{ stream_id: 7, name: 'Changed', category_id: 1 }];
      await tv.refresh('error');
      // The answer and the trigger are both undone before the next subscriber comes, who expects
      // One and 24 and has to be able to store them.
      answers.get_live_streams = channels;
      library.exec('drop trigger full');
      expect(packed()).toEqual(before);
      expect(await tv.channels(id)).toEqual(['One', '24']);
    },
  );

  for (const [name, spoil] of [
    ['lost', (file: string) => rmSync(file)],
    ['emptied by a power cut', (file: string) => writeFileSync(file, '')],
  ] as const)
    survives(`a key that was ${name}`, async () => {
      const tv = await newDevice(name);
      await tv.addAccount();
      await becomes(tv, { status: 'ready' });
      // Spoiled only after the account is ready, so its login was stored under the former key. The
      // refresh then reports a failed login rather than a failed sync.
      spoil(join(dataDir(), 'secret.key'));
      await tv.refresh('error');
      expect((await tv.firstPlaylist()).syncError).toBe('errors.playlist_auth_failed');
    });
});
