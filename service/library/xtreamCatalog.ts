import type { CategoryDto } from '../../src/api/contracts/catalog';
import {
  briefText,
  MAX_NAME,
  type ProviderCatalog,
  qualityOfName,
  soundAddress,
  tmdbIdOf,
  yearOfName,
} from './catalog';
import { unreachable } from './refusals';
import { jsonOf, numberOf, textOf } from './xtreamAnswers';

/** The answers that make a catalog. */
export const XTREAM_LISTS = {
  live: ['get_live_categories', 'get_live_streams'],
  vod: ['get_vod_categories', 'get_vod_streams'],
  series: ['get_series_categories', 'get_series'],
} as const;

type Kind = CategoryDto['kind'];
type XtreamList = (typeof XTREAM_LISTS)[Kind][number];

/** Makes a catalog of the provider's stored answers. */
export function catalogOfXtream(answerOf: (list: XtreamList) => Buffer): ProviderCatalog {
  const categories: ProviderCatalog['categories'] = [];
  const failedKinds: Kind[] = [];
  /** Groups and entries come together or not at all. */
  function readKind<Entry>(kind: Kind, idField: string, entryOf: EntryOf<Entry>): Entry[] {
    const [ofGroups, ofEntries] = XTREAM_LISTS[kind];
    try {
      const named = jsonOf(answerOf(ofGroups)) || []; // without groups, some say null or false
      // The provider's ids are unique only within a kind; the app wants them unique in the whole playlist.
      const groups = entriesOf(named, 'category_id', 'category_name', (_, id, name) => ({
        id: kind[0] + id,
        kind,
        name,
      }));
      const entries = entriesOf(jsonOf(answerOf(ofEntries)), idField, 'name', entryOf);
      groups.forEach((group, sortOrder) => {
        categories.push({ ...group, sortOrder });
      });
      return entries;
    } catch {
      failedKinds.push(kind); // the others may do
      return [];
    }
  }
  return {
    categories,
    failedKinds,
    channels: readKind('live', 'stream_id', (channel, extId, name) => ({
      extId,
      name,
      number: numberOf(channel.num),
      logoUrl: soundAddress(textOf(channel.stream_icon)),
      categoryExtId: categoryOf(channel, 'l'),
      epgChannelId: textOf(channel.epg_channel_id),
      canonicalChannelId: null,
      streamUrl: null,
      tvArchive: isMarked(channel.tv_archive),
      tvArchiveDuration: numberOf(channel.tv_archive_duration),
      ...adultMark(channel),
    })),
    movies: readKind('vod', 'stream_id', (film, extId, name) => ({
      extId,
      containerExt: textOf(film.container_extension),
      qualityTag: qualityOfName(name),
      ...titleOf(film, name, 'v'),
    })),
    series: readKind('series', 'series_id', (series, extId, name) => ({
      extId,
      ...titleOf(series, name, 's'),
    })),
    episodes: new Map(),
    streamHeaders: new Map(),
    guideUrls: [],
  };
}

type Given = Record<string, unknown>;
type EntryOf<Entry> = (given: Given, id: string, name: string) => Entry;

/**
 * Lists come as arrays or, with gaps, as objects. An entry without an id or a name is passed over; where
 * none has them, it was no list but a complaint. Read by hand, since schemas take a second for 100,000.
 */
function entriesOf<Entry>(
  list: unknown,
  idField: string,
  nameField: string,
  entryOf: EntryOf<Entry>,
): Entry[] {
  if (!(list instanceof Object)) throw unreachable();
  const given: unknown[] = Object.values(list);
  const entries = given.flatMap((each) => {
    if (!(each instanceof Object)) return [];
    const fields = each as Given;
    const id = textOf(fields[idField]);
    const name = textOf(fields[nameField])?.slice(0, MAX_NAME);
    return id && name ? [entryOf(fields, id, name)] : [];
  });
  if (given.length > 0 && entries.length === 0) throw unreachable();
  return entries;
}

// Among 100,000 titles it matters that what is spread comes last: before others it costs ten times as much.
const titleOf = (title: Given, name: string, prefix: string) => ({
  name,
  year: yearOfName(name),
  posterUrl: soundAddress(textOf(title.cover)) ?? soundAddress(textOf(title.stream_icon)),
  tmdbId: tmdbIdOf(title.tmdb) ?? tmdbIdOf(title.tmdb_id),
  rating: numberOf(title.rating),
  overview: briefText(textOf(title.plot)),
  categoryExtId: categoryOf(title, prefix),
  ...adultMark(title),
});

const categoryOf = ({ category_id }: Given, prefix: string) => {
  const id = textOf(category_id);
  return id && prefix + id;
};

const isMarked = (value: unknown) => Number(value) === 1;

const adultMark = ({ is_adult }: Given) => isMarked(is_adult) && { adult: true };
