import { isUtf8 } from 'node:buffer';
import type { CategoryDto } from '../../src/api/contracts/catalog';
import { Failure } from '../failure';
import { hashOf } from '../ids';
import type { Bytes } from './bytes';
import {
  MAX_NAME,
  type ProviderCatalog,
  qualityOfName,
  readable,
  type StreamHeaders,
  soundAddress,
  tmdbIdOf,
  yearOfName,
} from './catalog';
import { tooLarge } from './refusals';

type Entry = {
  name: string;
  /** Ids are made of it. */
  group: string;
  /** The same as it is shown. */
  groupName: string;
  url: string;
  attributes: Record<string, string>;
  headers: StreamHeaders;
};

/** Nothing honest comes near. A whole list in one line would take gigabytes. */
const MAX_LINE_BYTES = 10_000_000;
/** More than the longest real list has room for. */
const MAX_ENTRIES = 2_000_000;
/** A remote chooses no higher one. */
const MAX_CHANNEL_NUMBER = 99_999;

/** Reads a list as it is found in the wild. Entries without an address are passed over. Returns the guides that it names. */
async function readM3u(list: Bytes, onEntry: (entry: Entry) => void): Promise<string[]> {
  let isList = false;
  let guideUrls: string[] = [];
  let info: ReturnType<typeof readInfo> | null = null;
  let group = '';
  let headers: StreamHeaders = {};
  let entries = 0;
  const readLine = (line: string) => {
    if (/^#EXTM3U/i.test(line)) {
      isList = true;
      const header = readInfo(line).attributes;
      guideUrls = (header['x-tvg-url'] ?? header['url-tvg'] ?? header['tvg-url'] ?? '')
        .split(',')
        .map((url) => url.trim());
    } else if (/^(?:#EXTINF|EXTINF:)/i.test(line)) {
      isList = true;
      info = readInfo(line);
    } else if (/^#EXTGRP:/i.test(line)) {
      group = line.slice(8).trim();
    } else if (/^#EXTVLCOPT:http-/i.test(line)) {
      const [name = '', ...value] = line.slice('#EXTVLCOPT:http-'.length).split('=');
      headers = { ...headers, ...headerOf(name, value.join('=')) };
    } else if (line && !line.startsWith('#')) {
      const attributes = info?.attributes ?? {};
      const [url = '', ending = ''] = line.split('|', 2);
      const groups = attributes['group-title'] ?? '';
      const name = (info?.name || attributes['tvg-name'] || lastPartOf(url)).slice(0, MAX_NAME);
      if (/^[a-z][\w+.-]*:/i.test(url) && soundAddress(url)) {
        if (++entries > MAX_ENTRIES) throw tooLarge();
        onEntry({
          name,
          group: firstOf(groups) || group,
          groupName: firstOf(readable(groups)) || readable(group),
          url,
          attributes,
          headers: ending ? { ...headers, ...headersOf(ending) } : headers,
        });
      }
      info = null;
      group = '';
      headers = {};
    }
  };
  for await (const lines of linesOf(list)) for (const line of lines) readLine(line.trim());
  if (!isList) throw new Failure(422, 'playlist_sync_failed', 'errors.playlist_sync_failed');
  return guideUrls.filter((url) => /^https?:/i.test(url));
}

/** Some lists name several groups for an entry. */
const firstOf = (groups: string) => groups.split(';')[0]!.trim();

/** Some lines at a time. */
async function* linesOf(list: Bytes): AsyncGenerator<string[]> {
  let unfinished: Uint8Array[] = [];
  let length = 0;
  for await (const piece of list) {
    const end = Math.max(piece.lastIndexOf(LF), piece.lastIndexOf(CR)) + 1;
    unfinished.push(end > 0 ? piece.subarray(0, end) : piece);
    length += piece.length;
    if (end > 0) {
      yield textOf(Buffer.concat(unfinished)).split(/\r\n|\r|\n/);
      unfinished = [piece.subarray(end)];
      length = piece.length - end;
    } else if (length > MAX_LINE_BYTES) throw tooLarge();
  }
  yield [textOf(Buffer.concat(unfinished))];
}

const [LF, CR] = [0x0a, 0x0d];

/** Most lists are UTF-8, and older ones are not. Many were put together from both. */
function textOf(lines: Buffer): string {
  if (isUtf8(lines)) return lines.toString();
  const older = new TextDecoder('windows-1252');
  const texts: string[] = [];
  for (let from = 0; from < lines.length; ) {
    const end = lines.indexOf(LF, from) + 1 || lines.length;
    const line = lines.subarray(from, end);
    texts.push(isUtf8(line) ? line.toString() : older.decode(line));
    from = end;
  }
  return texts.join('');
}

/** Channels, films and episodes are told apart by their addresses and names. */
export async function catalogOfM3u(list: Bytes): Promise<ProviderCatalog> {
  const catalog: ProviderCatalog = {
    categories: [],
    channels: [],
    movies: [],
    series: [],
    episodes: new Map(),
    streamHeaders: new Map(),
    guideUrls: [],
  };
  const categories = new Map<string, (typeof catalog.categories)[number]>();
  const categoryOf = (kind: CategoryDto['kind'], { group, groupName }: Entry) => {
    const name = groupName || 'Other';
    let key = `${kind}:${group || 'Other'}`;
    // "A &amp; B" ends at its ";", and so does "A &amp; C". The first keeps the id that people have hidden it by.
    if ((categories.get(key)?.name ?? name) !== name) key = `${kind}:${name}`;
    const known = categories.get(key);
    if (known) return known.id;
    const category = { id: hashOf(key).slice(0, 10), kind, name, sortOrder: categories.size };
    categories.set(key, category);
    catalog.categories.push(category);
    return category.id;
  };
  const add = (entry: Entry) => {
    const { name, group, groupName, url, attributes, headers } = entry;
    if (headers['User-Agent'] || headers.Referer) catalog.streamHeaders.set(url, headers);
    const logo = soundAddress(attributes['tvg-logo']);
    const path = url.split(/[?#]/)[0]!;
    const isFiled = /\/(?:movie|series)\//.test(path);
    const ending = /\.(mp4|mkv|avi|mov|m4v|webm|wmv|flv)$/i.exec(path)?.[1]?.toLowerCase() ?? null;
    const containerExt = ending === 'flv' && !isFiled ? null : ending; // which is how some send channels
    const place = /^(.*?)S(\d{1,3})[\s._-]*E(\d{1,4})(?!\d)/i.exec(name);
    const marked = isMarkedAdult(attributes) && { adult: true };
    const common = {
      name,
      year: yearOfName(name),
      posterUrl: logo,
      tmdbId: tmdbIdOf(attributes['tmdb-id'] ?? attributes.tmdb),
      rating: null,
      groupName: groupName || null,
      ...marked,
    };
    if (place && (containerExt || path.includes('/series/'))) {
      const seriesName = place[1]!.replace(/(?<![\s._-])[\s._-]+$/, '').trim() || name;
      const extId = hashOf(`${group} ${seriesName}`).slice(0, 16);
      const episodes = catalog.episodes.get(extId) ?? [];
      if (!catalog.episodes.has(extId)) {
        catalog.episodes.set(extId, episodes);
        catalog.series.push({
          extId,
          categoryExtId: categoryOf('series', entry),
          ...common,
          name: readable(seriesName),
        });
      }
      const [season, episode] = [Number(place[2]), Number(place[3])];
      const id = `${extId}.${season}.${episode}`;
      episodes.push({
        id,
        extId: id,
        season,
        episode,
        title: null,
        overview: null,
        stillUrl: logo,
        airDate: null,
        containerExt,
        streamUrl: url,
      });
    } else if (containerExt || path.includes('/movie/')) {
      const categoryExtId = categoryOf('vod', entry);
      catalog.movies.push({
        extId: '',
        categoryExtId,
        qualityTag: qualityOfName(name),
        containerExt,
        streamUrl: url,
        ...common,
      });
    } else {
      catalog.channels.push({
        extId: '',
        name,
        number: Number(attributes['tvg-chno']) || null,
        logoUrl: logo,
        categoryExtId: categoryOf('live', entry),
        epgChannelId: attributes['tvg-id'] || null,
        canonicalChannelId: null,
        streamUrl: url,
        ...marked,
      });
    }
  };
  catalog.guideUrls = await readM3u(list, add);
  numberChannels(catalog.channels);
  return catalog;
}

/** As the numbers of an account do, these keep the channels in the order of their list. */
function numberChannels(channels: ProviderCatalog['channels']) {
  const highest = channels.reduce((most, { number }) => Math.max(most, number ?? 0), 0);
  let next = Math.floor(highest) + 1;
  for (const channel of channels) {
    // A list that numbers none is kept in order, however long it is.
    if (highest > 0 && next > MAX_CHANNEL_NUMBER) return;
    channel.number ??= next++;
  }
}

const isMarkedAdult = (attributes: Record<string, string>) =>
  ['adult', 'is-adult', 'is_adult', 'tvg-adult', 'censored'].some((name) =>
    /^(?:1|true|yes)$/i.test(attributes[name] ?? ''),
  );

/** Behind an address they stand as in a query. */
const headersOf = (ending: string): StreamHeaders =>
  Object.assign(
    {},
    ...[...new URLSearchParams(ending.replaceAll('+', '%2B'))].map(([name, value]) => headerOf(name, value)),
  );

/** Of all that lists add for certain players, these two are what providers look at. */
function headerOf(name: string, value: string): StreamHeaders {
  if (!/^[\x20-\x7e]+$/.test(value)) return {}; // nothing else can be sent
  if (/^user-agent$/i.test(name)) return { 'User-Agent': value };
  return /^referr?er$/i.test(name) ? { Referer: value } : {};
}

/** Names what has no name. The rest of an address often holds the account's password. */
const lastPartOf = (url: string) => url.split(/[?#]/)[0]!.split(/[/@]/).findLast(Boolean) ?? '';

/**
 * The attributes of a head or an entry, and the entry's name behind them. Many lists forget the space before
 * the first attribute, or the comma before the name, and some have that comma too early.
 */
function readInfo(line: string): { attributes: Record<string, string>; name: string } {
  const info = line.replace(/^#?(?:EXTM3U|EXTINF:\s*-?[\d.]*)/i, '');
  const found = [...info.matchAll(ATTRIBUTE)];
  const attributes = found.map(([, name, value, bare, lateName, lateValue]) => [
    (name ?? lateName)!.toLowerCase(),
    (value ?? bare ?? lateValue)!.trim(),
  ]);
  const last = found.at(-1);
  const rest = info.slice(last ? last.index + last[0].length : 0);
  return { attributes: Object.fromEntries(attributes), name: rest.slice(rest.indexOf(',') + 1).trim() };
}

/** Each follows the one before. Behind a comma only what has quotation marks is one, since names may have "=". */
const ATTRIBUTE = /[^,]*?(?<![\w-])([\w-]+)=(?:"([^"]*)"|([^\s",]+))|[\s,]*([\w-]+)="([^"]*)"/gy;
