import { setImmediate } from 'node:timers/promises';
import type { ChannelDto } from '../../src/api/contracts/catalog';
import type {
  BroadcastStationDto,
  ChannelSuggestionDto,
  FixtureCardDto,
} from '../../src/api/contracts/sports';
import { playlistIdsOf } from '../library/playlists';
import { itemCard } from '../library/reading';
import { preferencesOf } from '../preferences';
import type { Owner, Service } from '../service';
import { likelyNames, namesMatch, plainName, stationOf } from './names';

export type Station = Pick<BroadcastStationDto, 'name' | 'country' | 'countryCode' | 'logoUrl'>;

/** A broadcast begins with what leads up to the match, and now and then a little late. */
const EARLIEST_MS = 4 * 3_600_000;
const LATEST_MS = 15 * 60_000;
const GUIDES_AT_ONCE = 500;
const MAX_CHANNELS = 40;
/** Of a station in several qualities. */
const MAX_COPIES = 3;

/** The user's own channels that are likely to show a match: their countries first, then the surest. */
export async function channelsThatShow(
  service: Service,
  owner: Owner,
  match: FixtureCardDto,
  stations: readonly Station[],
): Promise<ChannelSuggestionDto[]> {
  const { sportsCountries } = preferencesOf(service, owner);
  const placeOf = (code: string | null) => {
    const place = sportsCountries.indexOf(code ?? '');
    return place < 0 ? sportsCountries.length : place;
  };
  const guides = new Map<string, Set<string>>();
  for (const playlistId of playlistIdsOf(service, owner))
    guides.set(playlistId, await guidesThatShow(service, playlistId, match));

  const ranked = findChannels(service, owner, stations, guides)
    .map((channel) => ({ ...channel, place: placeOf(channel.countryCode) }))
    .sort((a, b) => a.place - b.place || SURENESS.indexOf(a.source) - SURENESS.indexOf(b.source));
  const copies = new Map<string, number>();
  const suggestions: ChannelSuggestionDto[] = [];
  for (const channel of ranked) {
    const { station, source } = channel;
    const count = copies.get(station) ?? 0;
    const card = count < MAX_COPIES && shownCard(service, owner, channel);
    if (!card) continue;
    copies.set(station, count + 1);
    const { id: channelId, playlistId, extId, name: channelName, logoUrl, adult } = card;
    const confidence = source === 'epg' ? 0.8 : 1;
    const names = { fixtureId: match.id, playlistId, channelId, extId, channelName, groupName: null };
    suggestions.push({ ...names, logoUrl, source, confidence, adult });
    if (suggestions.length === MAX_CHANNELS) break;
  }
  return suggestions;
}

const SURENESS: ChannelSuggestionDto['source'][] = ['both', 'broadcaster', 'epg'];

/** All stations, each with the user's own channel of it. */
export function stationsInLibrary(
  service: Service,
  owner: Owner,
  stations: readonly Station[],
): BroadcastStationDto[] {
  const { sportsCountries } = preferencesOf(service, owner);
  const channels = findChannels(service, owner, stations);
  return stations.map((station) => {
    const channel = channels.find(({ shows }) => shows.includes(station));
    const card = channel && shownCard(service, owner, channel);
    return {
      ...station,
      matchedChannelId: card?.id ?? null,
      matchedChannelName: card?.name ?? null,
      matchedPlaylistId: card?.playlistId ?? null,
      preferred: station.countryCode !== null && sportsCountries.includes(station.countryCode),
    };
  });
}

type Found = {
  playlistId: string;
  extId: string;
  /** What it is called apart from its quality. */
  station: string;
  countryCode: string | null;
  shows: Station[];
  source: ChannelSuggestionDto['source'];
};

/** The channels that are one of the stations, or have one of the guides of their playlist. */
function findChannels(
  service: Service,
  owner: Owner,
  stations: readonly Station[],
  guides?: ReadonlyMap<string, ReadonlySet<string>>,
): Found[] {
  const stationsByName = new Map<string, Station[]>();
  for (const station of stations) {
    const name = plainName(station.name);
    stationsByName.set(name, [...(stationsByName.get(name) ?? []), station]);
  }
  /** Stations of other countries can have the same name. */
  const stationsOf = (name: string, { station, countryCode }: ReturnType<typeof stationOf>) =>
    stationsByName.get(plainName(name)) ??
    (stationsByName.get(station) ?? []).filter(
      (candidate) => !countryCode || !candidate.countryCode || countryCode === candidate.countryCode,
    );

  const likely = likelyNames(stations.map(({ name }) => name));
  // As a single text, since 50,000 rows take several times as long to read.
  const allNames = service.library
    .prepare<[string], string | null>(
      `select group_concat(extId || char(9) || searchName, char(10)) from items where playlistId = ? and kind = 'l'`,
    )
    .pluck();
  const channels = service.library.prepare<string[], { extId: string; name: string; guideId: string }>(
    `select extId, name, guideId from items where playlistId = ? and kind = 'l' and
     (extId in (select value from json_each(?)) or guideId in (select value from json_each(?))) order by position`,
  );
  return playlistIdsOf(service, owner).flatMap((playlistId) => {
    const lines = stations.length > 0 ? (allNames.get(playlistId)?.split('\n') ?? []) : [];
    const extIds = lines.filter((line) => likely.test(line)).map((line) => line.split('\t', 1)[0]);
    const guideIds = guides?.get(playlistId) ?? new Set();
    return channels
      .all(playlistId, JSON.stringify(extIds), JSON.stringify([...guideIds]))
      .flatMap(({ extId, name, guideId }) => {
        const named = stationOf(name);
        const shows = stationsOf(name, named);
        const isInGuide = guideIds.has(guideId);
        if (shows.length === 0 && !isInGuide) return [];
        const source = !isInGuide ? 'broadcaster' : shows.length > 0 ? 'both' : 'epg';
        const countryCode = named.countryCode ?? shows[0]?.countryCode ?? null;
        return { playlistId, extId, station: named.station, countryCode, shows, source };
      });
  });
}

function shownCard(service: Service, owner: Owner, { playlistId, extId }: Found): ChannelDto | null {
  const card = itemCard(service, playlistId, 'l', extId);
  return card?.adult && preferencesOf(service, owner).adultMode === 'hidden' ? null : card;
}

/** The guides that have both sides in the title of what is on at kick-off. */
async function guidesThatShow(
  { library }: Service,
  playlistId: string,
  match: FixtureCardDto,
): Promise<Set<string>> {
  const isMatch = namesMatch(match);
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
  for (let from = 0; from < guideIds.length; from += GUIDES_AT_ONCE) {
    for (const guideId of guideIds.slice(from, from + GUIDES_AT_ONCE)) {
      const shown = titles.all(playlistId, guideId, startMs - EARLIEST_MS, startMs + LATEST_MS, startMs);
      if (shown.some(isMatch)) found.add(guideId);
    }
    await setImmediate(); // leaves room for other requests
  }
  return found;
}
