import { decodeHTMLStrict } from 'entities';
import type {
  CategoryDto,
  ChannelDto,
  EpisodeDto,
  MovieCardDto,
  SeriesCardDto,
} from '../../src/api/contracts/catalog';

/** The longest answer of a provider that is read. */
export const MAX_LIST_BYTES = 400_000_000;

/** Of a channel or a title. */
export const MAX_NAME = 300;

/** Many plain lists write names as web pages do: "A &amp; B". */
export const readable = (name: string) =>
  name.includes('&') ? decodeHTMLStrict(name).replace(/\s+/g, ' ').trim() || name : name;

/** A provider's whole catalog, in the form in which the app gets it. Ids are set when it is stored. */
export type ProviderCatalog = {
  categories: Omit<CategoryDto, 'adult'>[];
  channels: Draft<ChannelDto>[];
  movies: Draft<MovieCardDto>[];
  series: Draft<SeriesCardDto>[];
  /** By the series' ext id. Providers that are asked for them one by one have none here. */
  episodes: Map<string, EpisodeDto[]>;
  /** What some streams ask their players for, by the streams' addresses. */
  streamHeaders: Map<string, StreamHeaders>;
  guideUrls: string[];
  /** Those that an account's provider failed to tell. They stay as they are stored. */
  failedKinds?: CategoryDto['kind'][];
};

export type StreamHeaders = { 'User-Agent'?: string; Referer?: string };

export type Draft<Item> = Omit<Item, 'id' | 'playlistId'>;

export type ItemKind = 'l' | 'm' | 's';

/** Tells playlist, kind and the provider's own id apart again; none of them holds a comma or a colon. */
export const itemIdOf = (playlistId: string, kind: ItemKind, extId: string) =>
  `${playlistId}~${kind}~${extId}`;

export function parseItemId(id: string): { playlistId: string; kind: ItemKind; extId: string } | null {
  const [, playlistId, kind, extId] = /^([^~]+)~([lms])~(.+)$/.exec(id) ?? [];
  return playlistId && kind && extId ? { playlistId, kind: kind as ItemKind, extId } : null;
}

const ADULT_WORDS =
  /(?<![\p{L}\d])(?:xxx|adult\p{L}*|porn\p{L}*|eroti\p{L}*|yetişkin\p{L}*|erwachsene\p{L}*|volwassenen|взросл\p{L}*|للكبار|18\s?\+|\+\s?18)(?![\p{L}\d])/iu;

/** Categories named so, and those of which the provider marks every item. */
export function adultCategoryIds({ categories, channels, movies, series }: ProviderCatalog): Set<string> {
  const marked = new Map<string, boolean>();
  for (const { categoryExtId, adult } of [...channels, ...movies, ...series]) {
    if (categoryExtId) marked.set(categoryExtId, adult === true && marked.get(categoryExtId) !== false);
  }
  const adult = categories.filter(({ id, name }) => ADULT_WORDS.test(name) || marked.get(id));
  return new Set(adult.map(({ id }) => id));
}

const QUALITIES: [RegExp, string][] = [
  [/(?<!\w)(?:8K|4320p?)(?!\w)/i, '8K'],
  [/(?<!\w)(?:4K|UHD|2160p?)(?!\w)/i, '4K'],
  [/(?<!\w)(?:FHD|1080p?)(?!\w)/i, 'FHD'],
  [/(?<!\w)(?:HD|720p?)(?!\w)/i, 'HD'],
  [/(?<!\w)(?:SD|576p?|480p?)(?!\w)/i, 'SD'],
];

export const qualityOfName = (name: string) => QUALITIES.find(([words]) => words.test(name))?.[1] ?? null;

export const yearOfName = (name: string) => Number(/\((19\d\d|20\d\d)\)/.exec(name)?.[1]) || null;

/** Null for what is none: a single film with a broken one must not cost the whole list. */
export function tmdbIdOf(given: unknown): number | null {
  const id = Number(given);
  return Number.isSafeInteger(id) && id > 0 ? id : null;
}

/** What a title is about. Home answers with many at once, so none may be as long as a book. */
export const briefText = (text: string | null) => text?.slice(0, 2000) ?? null;

/** Null for what is longer than any address: some hold a whole picture. */
export const soundAddress = (address: string | null | undefined) =>
  address && address.length <= 4000 ? address : null;

/** So are most names, and the rest takes ten times as long. */
const isPlain = (name: string) => !/[\u0080-\uffff]/.test(name);

/** For search: without case and accents, and "ß" and "’" as those write them who have no key for them. */
export const searchForm = (name: string) =>
  isPlain(name)
    ? name.toLowerCase()
    : name
        .normalize('NFD')
        .replace(/\p{Diacritic}/gu, '')
        .toLowerCase()
        .replaceAll('ß', 'ss')
        .replaceAll('’', "'");
