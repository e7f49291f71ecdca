import type {
  CategoryDto,
  ChannelDto,
  EpisodeDto,
  MovieCardDto,
  SeriesCardDto,
} from '../../src/api/contracts/catalog';

/** A provider's whole catalog, in the form in which the app gets it. Ids are set when it is stored. */
export type ProviderCatalog = {
  categories: CategoryDto[];
  channels: Draft<ChannelDto>[];
  movies: Draft<MovieCardDto>[];
  series: Draft<SeriesCardDto>[];
  /** By the series' ext id. Providers that are asked for them one by one have none here. */
  episodes: Map<string, EpisodeDto[]>;
  guideUrls: string[];
  account: { expiresAt: number | null; utcOffsetMinutes: number };
};

export type Draft<Item> = Omit<Item, 'id' | 'playlistId'>;

export type ItemKind = 'l' | 'm' | 's';

/** Tells playlist, kind and the provider's own id apart again; none of them holds a comma or a colon. */
export const itemIdOf = (playlistId: string, kind: ItemKind, extId: string) =>
  `${playlistId}~${kind}~${extId}`;

export function parseItemId(id: string): { playlistId: string; kind: ItemKind; extId: string } | null {
  const [, playlistId, kind, extId] = /^([^~]+)~([lms])~(.+)$/.exec(id) ?? [];
  return playlistId && kind && extId ? { playlistId, kind: kind as ItemKind, extId } : null;
}

const ADULT_WORDS = /(?<!\w)(?:xxx|adults?|porn\w*|erotic\w*|18\s?\+)(?!\w)/i;

export const isAdultName = (name: string) => ADULT_WORDS.test(name);

const QUALITIES: [RegExp, string][] = [
  [/(?<!\w)(?:8K|4320p?)(?!\w)/i, '8K'],
  [/(?<!\w)(?:4K|UHD|2160p?)(?!\w)/i, '4K'],
  [/(?<!\w)(?:FHD|1080p?)(?!\w)/i, 'FHD'],
  [/(?<!\w)(?:HD|720p?)(?!\w)/i, 'HD'],
  [/(?<!\w)(?:SD|576p?|480p?)(?!\w)/i, 'SD'],
];

export const qualityOfName = (name: string) => QUALITIES.find(([words]) => words.test(name))?.[1] ?? null;

export const yearOfName = (name: string) => Number(/\((19\d\d|20\d\d)\)/.exec(name)?.[1]) || null;

/** For search: without case and accents. */
export const searchForm = (name: string) =>
  name
    .normalize('NFD')
    .replace(/\p{Diacritic}/gu, '')
    .toLowerCase();
