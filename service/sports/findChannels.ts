/*
 * Finds the channels in an owner's playlists that may show a match, and tells what speaks for
 * each: its station, its guide or its own name. `findChannels` has `channelsOf` narrow down each
 * playlist, then compares the stations and countries of everything found, so a channel of unclear
 * country is judged by its namesakes in all playlists. `guidesThatShow` searches the programme
 * titles of one playlist, and its result has the form of one entry in the `guides` that
 * `findChannels` takes.
 */
import { setImmediate } from 'node:timers/promises';
import type {
  BroadcastStationDto,
  ChannelSuggestionDto,
  FixtureCardDto,
} from '../../src/api/contracts/sports';
import { searchForm } from '../library/catalog';
import { countriesOfGroup } from '../library/countries';
import { playlistIdsOf } from '../library/playlists';
import { storedCategories } from '../library/storedCatalog';
import { portionsOf } from '../portions';
import type { Owner, Service } from '../service';
import type { namesMatch } from './matchNames';
import { likelyNames, plainName, stationOf } from './names';

export type Station = Pick<BroadcastStationDto, 'name' | 'country' | 'countryCode' | 'logoUrl'>;

type IsMatch = ReturnType<typeof namesMatch>;

/** A broadcast begins with what leads up to the match, and now and then a little late. */
const EARLIEST_MS = 4 * 3_600_000;
const LATEST_MS = 15 * 60_000;
/**
 * Reading the titles holds up the event loop, so this bounds the work between two pauses.
 */
const GUIDES_AT_ONCE = 500;

type Channel = {
  playlistId: string;
  extId: string;
  name: string;
  /** What it is called apart from its quality. */
  station: string;
  /** Null when neither its name nor its group tells any. */
  countries: readonly string[] | null;
  guideId: string | null;
  groupName: string | null;
};

/**
 * `shows` can be empty where the guide or the channel's own name was reason enough.
 */
export type Found = Channel & { shows: Station[]; source: ChannelSuggestionDto['source'] | 'name' };

/** The channels that are one of the stations, are named after the match, or have one of the guides of their playlist. */
export function findChannels(
  service: Service,
  owner: Owner,
  stations: readonly Station[],
  {
    guides,
    isNamed = () => false,
  }: {
    guides?: ReadonlyMap<string, ReadonlySet<string>>;
    /** By names in their search form. */
    isNamed?: (name: string) => boolean;
  } = {},
): Found[] {
  // Stations of several countries can share a plain name, so each name holds a list.
  const stationsByName = new Map<string, Station[]>();
  for (const station of stations) {
    const name = plainName(station.name);
    stationsByName.set(name, [...(stationsByName.get(name) ?? []), station]);
  }
  const likely = likelyNames(stations.map(({ name }) => name));
  const channels = playlistIdsOf(service, owner).flatMap((playlistId) =>
    channelsOf(service, playlistId, {
      isWanted: (name) => likely.test(name) || isNamed(name),
      guideIds: guides?.get(playlistId),
      isStation: (name) => stationsByName.has(name),
    }),
  );

  // Lists of countries are joined to texts, so that equal lists count once in the set.
  const countriesByStation = new Map<string, Set<string>>();
  for (const { station, countries } of channels)
    if (countries)
      countriesByStation.set(station, (countriesByStation.get(station) ?? new Set()).add(countries.join()));
  return channels.flatMap((channel) => {
    const { station, countries, name, playlistId, guideId } = channel;
    // With one namesake of GB and another of DE, a channel that tells no country could be either.
    // It then fits only stations that have no country code themselves.
    const isAmbiguous = !countries && (countriesByStation.get(station)?.size ?? 0) > 1;
    const shows = (stationsByName.get(station) ?? []).filter(
      ({ countryCode }) => !countryCode || (countries ? countries.includes(countryCode) : !isAmbiguous),
    );
    // Asked again here, since `channelsOf` also returns rows that were wanted for their name
    // alone.
    const isInGuide = guideId !== null && guides?.get(playlistId)?.has(guideId);
    // A channel named after the match stays even without a station or guide, and 'name' goes
    // before the other sources. The name is as the playlist writes it, so it needs its search form
    // first.
    if (isNamed(searchForm(name))) return { ...channel, shows, source: 'name' };
    if (shows.length === 0 && !isInGuide) return [];
    const source = !isInGuide ? 'broadcaster' : shows.length > 0 ? 'both' : 'epg';
    return { ...channel, shows, source };
  });
}

type Wanted = {
  /** By names in their search form. */
  isWanted: (name: string) => boolean;
  guideIds?: ReadonlySet<string>;
  isStation: (plainName: string) => boolean;
};

/**
 * Works in two steps: names are sifted in memory, then full rows are read only for those that
 * passed or have a wanted guide.
 */
function channelsOf(
  { library }: Service,
  playlistId: string,
  { isWanted, guideIds = new Set(), isStation }: Wanted,
): Channel[] {
  // As a single text, since 50,000 rows take several times as long to read.
  const allNames = library
    .prepare<[string], string | null>(
      `select group_concat(extId || char(9) || searchName, char(10)) from items where playlistId = ? and kind = 'l'`,
    )
    .pluck()
    .get(playlistId);
  // Without rows the joined text is null, not empty.
  const extIds = (allNames?.split('\n') ?? []).flatMap((line) => {
    const [extId, name = ''] = line.split('\t');
    return isWanted(name) ? extId : [];
  });
  // Without stored categories the map is empty, and every `groupName` becomes null.
  const groups = new Map(storedCategories(library, playlistId)?.map(({ id, name }) => [id, name]));
  // The ids go in as JSON, so two parameters do for however many there are. A row that fits both
  // conditions still comes once, in the order of the playlist.
  return library
    .prepare<string[], Pick<Channel, 'extId' | 'name' | 'guideId'> & { categoryId: string | null }>(
      `select extId, name, guideId, categoryId from items where playlistId = ? and kind = 'l' and
       (extId in (select value from json_each(?)) or guideId in (select value from json_each(?))) order by position`,
    )
    .all(playlistId, JSON.stringify(extIds), JSON.stringify([...guideIds]))
    .map(({ categoryId, ...channel }) => {
      const whole = plainName(channel.name);
      // "TV 2" is not the second of Tuvalu.
      const named = isStation(whole) ? { station: whole, countries: null } : stationOf(channel.name);
      const groupName = groups.get(categoryId ?? '') ?? null;
      // A country in the name goes before that of the group.
      const countries = named.countries ?? countriesOfGroup(groupName ?? '');
      return { ...channel, playlistId, groupName, ...named, countries };
    });
}

/** The guides that have both sides in the title of what is on at kick-off. */
export async function guidesThatShow(
  { library }: Service,
  playlistId: string,
  match: FixtureCardDto,
  isMatch: IsMatch,
): Promise<Set<string>> {
  const startMs = Date.parse(match.startUtc);
  const guideIds = library
    .prepare<[string], string>(
      `select distinct guideId from items where playlistId = ? and kind = 'l' and guideId is not null`,
    )
    .pluck()
    .all(playlistId);
  const titles = library
    .prepare<[string, string, number, number, number], string>(
      'select title from programmes where playlistId = ? and guideId = ? and start > ? and start < ? and stop > ?',
    )
    .pluck();
  const found = new Set<string>();
  for (const portion of portionsOf(guideIds, GUIDES_AT_ONCE)) {
    for (const guideId of portion) {
      // For a kick-off at 18:00 this takes what starts after 14:00 and before 18:15 and is still
      // on after 18:00.
      const shown = titles.all(playlistId, guideId, startMs - EARLIEST_MS, startMs + LATEST_MS, startMs);
      if (shown.some(isMatch)) found.add(guideId);
    }
    await setImmediate(); // leaves room for other requests
  }
  return found;
}
