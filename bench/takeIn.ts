/*
 * Measures how long a list of 150,000 items takes from a local provider into the library, once as
 * a new list and once more when it is already there. Both are set against a bare run that fetches
 * the lists, parses them and writes each record as JSON into a table of one column. The provider's
 * answers are made up beforehand and served from memory by this process. Each run uses a new
 * database file and a new playlist, and the medians of the runs give the ratios.
 */
import { mkdirSync, mkdtempSync, rmSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import Database from 'better-sqlite3';
import { downloadLists } from '../service/library/download';
import type { PlaylistRow } from '../service/library/playlists';
import { workBeside } from '../service/library/takeIn';
import { xtreamLists } from '../service/library/xtream';
import { factsOfTitle, titleOf } from '../service/sample/titleFacts';
import { median } from './median';

const RUNS = 3;
const CHANNELS = 50_000;
const FILMS = 100_000;
/** Far from those that the sample knows, or its made-up facts would be measured. */
const FIRST_TMDB_ID = 50_000_000;

const numbers = (count: number) => Array.from({ length: count }, (_, i) => i);
const groups = (count: number) =>
  numbers(count).map((i) => ({ category_id: `${i}`, category_name: `Group ${i}`, parent_id: 0 }));

/**
 * Keyed by the action in the request's address. The remainders make values recur: 2000 guide ids
 * for 50,000 channels are 25 channels each, and 5000 titles for 100,000 films are 20 films each,
 * while each film keeps its own tmdb number.
 */
const answers: Record<string, unknown> = {
  get_live_categories: groups(200),
  get_vod_categories: groups(100),
  get_series_categories: [],
  get_live_streams: numbers(CHANNELS).map((i) => ({
    num: i + 1,
    name: `IT | Channel ${i} FHD`,
    stream_id: i,
    stream_icon: `http://logos.example/channels/${i % 20_000}.png`,
    epg_channel_id: `channel${i % 2000}.it`,
    category_id: `${i % 200}`,
    tv_archive: i % 2,
    tv_archive_duration: 7,
  })),
  get_vod_streams: numbers(FILMS).map((i) => {
    const { title, year, overview, rating } = titleOf('movie', i % 5000);
    return {
      num: i + 1,
      name: `${title} (${year})`,
      stream_id: i,
      stream_icon: `http://posters.example/films/w500/${i}.jpg`,
      rating: `${rating}`,
      tmdb: `${FIRST_TMDB_ID + i}`,
      plot: overview,
      category_id: `${i % 100}`,
      container_extension: 'mkv',
    };
  }),
  get_series: [],
};

/** Taking in 150,000 items, against what nobody can leave out: fetching, parsing and storing them bare. */
async function largeList(): Promise<string> {
  // Turned into text before any clock starts, so that the provider only has to send it.
  const texts = new Map(Object.entries(answers).map(([name, answer]) => [name, JSON.stringify(answer)]));
  const provider = createServer(({ url }, response) => {
    const action = new URL(url!, 'http://provider').searchParams.get('action');
    // A request without an action gets the answer to a login.
    response.end(action ? texts.get(action) : '{"user_info":{"auth":1}}');
  });
  await new Promise<void>((resolve) => provider.listen(0, resolve));
  const url = `http://localhost:${(provider.address() as AddressInfo).port}`;
  const dataDir = mkdtempSync(join(tmpdir(), 'bench-take-in-'));
  const times = { bare: [] as number[], first: [] as number[], again: [] as number[] };
  const measure = async (name: keyof typeof times, work: () => Promise<unknown>) => {
    const startedAt = performance.now();
    await work();
    times[name].push(performance.now() - startedAt);
  };
  // The three take turns, so a slow moment of the machine does not fall on one of them alone. The
  // second taking in has to follow the first with the same playlistId, or it would meet no stored
  // list; a new run's id starts afresh.
  for (const run of numbers(RUNS)) {
    await measure('bare', () => storeBare(url, join(dataDir, `bare${run}.db`)));
    await measure('first', () => takeInOnce(url, dataDir, `list${run}`));
    await measure('again', () => takeInOnce(url, dataDir, `list${run}`));
  }
  provider.close();
  rmSync(dataDir, { recursive: true, force: true });
  const [bare, first, again] = [median(times.bare), median(times.first), median(times.again)];
  // 7000 ms beside a bare 2000 ms gives 3.50.
  const ratio = (ms: number) =>
    `${ms.toFixed(0)} ms, ${(ms / bare).toFixed(2)} of fetching and storing the bare records`;
  return `taking in 150,000 items: ${ratio(first)}; at most 3.5\nthe same list again: ${ratio(again)}; at most 3`;
}

async function takeInOnce(url: string, dataDir: string, playlistId: string) {
  const folder = join(dataDir, 'incoming');
  // The folder is the same for each call, and recursive keeps this from failing when it is already
  // there.
  mkdirSync(folder, { recursive: true });
  const playlist = { type: 'xtream', url, username: 'me', password: null } as PlaylistRow;
  // The download fills the folder that the job below reads, so it has to be finished first. Both
  // count in the measured time.
  await downloadLists(dataDir, playlist, folder, new AbortController().signal, () => {});
  const job = {
    type: 'list',
    dataDir,
    publicUrl: '',
    locale: 'en',
    now: Date.now(),
    playlistId,
    isXtream: true,
    folder,
  } as const;
  const report = await workBeside(job, factsOfTitle);
  // A failure comes back as a report. Without this check a run that broke off early would pass for
  // a fast one.
  if (report.type !== 'done') throw new Error(report.messageKey);
}

async function storeBare(url: string, file: string) {
  const db = new Database(file);
  db.pragma('journal_mode = WAL');
  db.exec('create table bare (json text)');
  const add = db.prepare('insert into bare values (?)');
  // The addresses come from the same function that the library has for such lists, so both sides
  // ask for the same; here they are fetched one after another.
  for (const { url: address } of xtreamLists({ url, username: 'me', password: '' }).flat()) {
    const records = (await (await fetch(address)).json()) as object[];
    // One transaction for each list: committing each of 100,000 records by itself would make the
    // bare side slow and the ratio flattering.
    db.transaction(() => {
      for (const record of records) add.run(JSON.stringify(record));
    })();
  }
  db.close();
}

export const takeIn = [largeList];
