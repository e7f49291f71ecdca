import { isUtf8 } from 'node:buffer';
import type { CategoryDto } from '../../src/api/contracts/catalog';
import { Failure } from '../failure';
import { hashOf } from '../ids';
import { type ProviderCatalog, qualityOfName, type StreamHeaders, yearOfName } from './catalog';

type Entry = {
  name: string;
  group: string;
  url: string;
  attributes: Record<string, string>;
  headers: StreamHeaders;
};

const MAX_NAME = 300;

/** Most lists are UTF-8, and older ones are not. Many were put together from both. */
export function decodeM3u(bytes: Buffer): string {
  if (isUtf8(bytes)) return bytes.toString();
  const older = new TextDecoder('windows-1252');
  const lines: string[] = [];
  for (let from = 0; from < bytes.length; ) {
    const end = bytes.indexOf('\n', from) + 1 || bytes.length;
    const line = bytes.subarray(from, end);
    lines.push(isUtf8(line) ? line.toString() : older.decode(line));
    from = end;
  }
  return lines.join('');
}

/** Reads a list as it is found in the wild. Entries without an address are passed over. */
export function parseM3u(text: string): { guideUrls: string[]; entries: Entry[] } {
  const lines = text.replace(/^\uFEFF/, '').split(/\r\n|\r|\n/);
  if (!lines.some((line) => /^\s*(?:#EXTM3U|#EXTINF|EXTINF:)/i.test(line))) {
    throw new Failure(422, 'playlist_sync_failed', 'errors.playlist_sync_failed');
  }
  const entries: Entry[] = [];
  let guideUrls: string[] = [];
  let info: { name: string; attributes: Record<string, string> } | null = null;
  let group = '';
  let headers: StreamHeaders = {};
  for (const line of lines.map((raw) => raw.trim())) {
    if (/^#EXTM3U/i.test(line)) {
      const header = attributesOf(line);
      guideUrls = (header['x-tvg-url'] ?? header['url-tvg'] ?? header['tvg-url'] ?? '')
        .split(',')
        .map((url) => url.trim());
    } else if (/^(?:#EXTINF|EXTINF:)/i.test(line)) {
      info = { name: nameOf(line), attributes: attributesOf(line) };
    } else if (/^#EXTGRP:/i.test(line)) {
      group = line.slice(8).trim();
    } else if (/^#EXTVLCOPT:http-/i.test(line)) {
      const [name = '', ...value] = line.slice('#EXTVLCOPT:http-'.length).split('=');
      headers = { ...headers, ...headerOf(name, value.join('=')) };
    } else if (line && !line.startsWith('#')) {
      const attributes = info?.attributes ?? {};
      const [url = '', ending = ''] = line.split('|', 2);
      const name = (info?.name || attributes['tvg-name'] || lastPartOf(url)).slice(0, MAX_NAME);
      if (/^[a-z][\w+.-]*:/i.test(url)) {
        entries.push({
          name,
          group: attributes['group-title']?.split(';')[0]?.trim() || group,
          url,
          attributes,
          headers: ending ? { ...headers, ...headersOf(ending) } : headers,
        });
      }
      info = null;
      group = '';
      headers = {};
    }
  }
  return { guideUrls: guideUrls.filter((url) => /^https?:/i.test(url)), entries };
}

/** Channels, films and episodes are told apart by their addresses and names. */
export function catalogOfM3u(text: string): ProviderCatalog {
  const { guideUrls, entries } = parseM3u(text);
  const catalog: ProviderCatalog = {
    categories: [],
    channels: [],
    movies: [],
    series: [],
    episodes: new Map(),
    streamHeaders: new Map(),
    guideUrls,
  };
  const categoryIds = new Map<string, string>();
  const categoryOf = (kind: CategoryDto['kind'], group: string) => {
    const name = group || 'Other';
    const key = `${kind}:${name}`;
    const id = categoryIds.get(key) ?? hashOf(key).slice(0, 10);
    if (!categoryIds.has(key)) {
      categoryIds.set(key, id);
      catalog.categories.push({
        id,
        kind,
        name,
        sortOrder: catalog.categories.length,
      });
    }
    return id;
  };
  for (const { name, group, url, attributes, headers } of entries) {
    if (headers['User-Agent'] || headers.Referer) catalog.streamHeaders.set(url, headers);
    const logo = attributes['tvg-logo'] || null;
    const path = url.split(/[?#]/)[0]!;
    const containerExt = /\.(mp4|mkv|avi|mov|m4v|webm|wmv|flv)$/i.exec(path)?.[1]?.toLowerCase() ?? null;
    const place = /^(.*?)S(\d{1,3})[\s._-]*E(\d{1,4})(?!\d)/i.exec(name);
    const marked = isMarkedAdult(attributes) && { adult: true };
    const common = {
      ...marked,
      name,
      year: yearOfName(name),
      posterUrl: logo,
      tmdbId: Number(attributes['tmdb-id'] ?? attributes.tmdb) || null,
      rating: null,
      groupName: group || null,
    };
    if (place && (containerExt || path.includes('/series/'))) {
      const seriesName = place[1]!.replace(/(?<![\s._-])[\s._-]+$/, '').trim() || name;
      const extId = hashOf(`${group} ${seriesName}`).slice(0, 16);
      const episodes = catalog.episodes.get(extId) ?? [];
      if (!catalog.episodes.has(extId)) {
        catalog.episodes.set(extId, episodes);
        catalog.series.push({
          ...common,
          name: seriesName,
          extId,
          categoryExtId: categoryOf('series', group),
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
      const categoryExtId = categoryOf('vod', group);
      catalog.movies.push({
        ...common,
        extId: '',
        categoryExtId,
        qualityTag: qualityOfName(name),
        containerExt,
        streamUrl: url,
      });
    } else {
      catalog.channels.push({
        ...marked,
        extId: '',
        name,
        number: Number(attributes['tvg-chno']) || null,
        logoUrl: logo,
        categoryExtId: categoryOf('live', group),
        epgChannelId: attributes['tvg-id'] || null,
        canonicalChannelId: null,
        streamUrl: url,
      });
    }
  }
  // As the numbers of an account do, these keep the channels in the order of their list.
  if (catalog.channels.every(({ number }) => number === null)) {
    for (const [i, channel] of catalog.channels.entries()) channel.number = i + 1;
  }
  return catalog;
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

function attributesOf(line: string): Record<string, string> {
  const found = line.matchAll(/(?<![\w-])([\w-]+)=(?:"([^"]*)"|([^\s",]+))/g);
  return Object.fromEntries(
    [...found].map(([, name, quoted, bare]) => [name!.toLowerCase(), (quoted ?? bare ?? '').trim()]),
  );
}

/** Names what has no name. The rest of an address often holds the account's password. */
const lastPartOf = (url: string) => url.split(/[?#]/)[0]!.split(/[/@]/).findLast(Boolean) ?? '';

/** What follows the first comma outside quotation marks, or the last comma where those don't pair up. */
const nameOf = (line: string) =>
  (/^(?:[^,"]|"[^"]*")*,(.*)$/.exec(line)?.[1] ?? line.slice(line.lastIndexOf(',') + 1)).trim();
