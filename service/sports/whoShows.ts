/*
 * Ranks what `findChannels` finds in a user's own playlists, either as suggestions for one match
 * or as the best channel for each station. The guides and the test for names are prepared first
 * and handed to it; afterwards the results are sorted by the user's countries and by sureness or
 * quality. Both ways end in `shownCard`, which reads the channel's card and holds back adult ones
 * where the user hides them.
 */
import type { ChannelDto } from '../../src/api/contracts/catalog';
import { qualityRank } from '../../src/api/contracts/quality';
import type {
  BroadcastStationDto,
  ChannelSuggestionDto,
  FixtureCardDto,
} from '../../src/api/contracts/sports';
import { qualityOfName } from '../library/catalog';
import { playlistIdsOf } from '../library/playlists';
import { itemCard } from '../library/reading';
import { preferencesOf } from '../preferences';
import type { Owner, Service } from '../service';
import { type Found, findChannels, guidesThatShow, type Station } from './findChannels';
import { mayName, namesMatch } from './matchNames';

/** Channels that are named after a match have another one the next day. */
const NAMED_FOR_MS = 12 * 3_600_000;
const MAX_CHANNELS = 40;
/** Of a station in several qualities. */
const MAX_COPIES = 3;

/**
 * The user's own channels that are likely to show a match: those that are called after it, then those of their
 * countries, then the surest. `otherNames` are those of a team.
 */
export async function channelsThatShow(
  service: Service,
  owner: Owner,
  match: FixtureCardDto,
  {
    stations,
    otherNames,
  }: { stations: readonly Station[]; otherNames?: (team: string) => readonly string[] },
): Promise<ChannelSuggestionDto[]> {
  const { sportsCountries } = preferencesOf(service, owner);
  // Lower comes first. With the countries DE and ES, a channel for ES gets 1, one for FR gets 2,
  // which is the length of the list, and one named after the match gets -1. A channel without
  // countries of its own is judged by those of the stations it shows.
  const placeOf = ({ source, countries, shows }: Found) => {
    if (source === 'name') return -1;
    const codes = countries ?? shows.map(({ countryCode }) => countryCode);
    const place = sportsCountries.findIndex((code) => codes.includes(code));
    return place < 0 ? sportsCountries.length : place;
  };
  const isMatch = namesMatch(match, otherNames);
  // One entry for each playlist, all of them read before the search, which takes them as finished
  // sets.
  const guides = new Map<string, Set<string>>();
  for (const playlistId of playlistIdsOf(service, owner))
    guides.set(playlistId, await guidesThatShow(service, playlistId, match, isMatch));

  const isWorthALook = mayName(match);
  // `isMatch` is only asked about names that `mayName` lets through.
  const isNamed = (name: string) => isWorthALook(name) && isMatch(name);
  // It counts in both directions, so a match that began two hours ago is near, and one in 13 hours
  // isn't. A start that can't be read gives NaN, which is never near.
  const isNear = Math.abs(Date.parse(match.startUtc) - service.now()) < NAMED_FOR_MS;
  const ranked = findChannels(service, owner, stations, { guides, isNamed: isNear ? isNamed : undefined })
    .map((channel) => ({ ...channel, place: placeOf(channel) }))
    .sort((a, b) => a.place - b.place || SURENESS.indexOf(a.source) - SURENESS.indexOf(b.source));
  const copies = new Map<string, number>();
  const suggestions: ChannelSuggestionDto[] = [];
  for (const channel of ranked) {
    const { station, countries, source } = channel;
    // Copies are counted by station and countries together, so the same station for another
    // country has a count of its own.
    const copy = `${station} ${countries}`;
    const count = copies.get(copy) ?? 0;
    // The limit is checked first, so no card is read for a fourth copy. Hidden or missing cards
    // don't use up a place, as the count only grows after this.
    const card = count < MAX_COPIES && shownCard(service, owner, channel);
    if (!card) continue;
    copies.set(copy, count + 1);
    const { id: channelId, playlistId, extId, name: channelName, logoUrl, adult, streamUrl } = card;
    const confidence = source === 'epg' ? 0.8 : 1;
    const names = { fixtureId: match.id, playlistId, channelId, extId, channelName };
    suggestions.push({
      ...names,
      groupName: channel.groupName,
      logoUrl,
      source: source === 'name' ? 'both' : source,
      confidence,
      adult,
      streamUrl,
    });
    if (suggestions.length === MAX_CHANNELS) break;
  }
  return suggestions;
}

/**
 * From the surest to the least sure. It only decides between channels with the same place.
 */
const SURENESS: Found['source'][] = ['name', 'both', 'broadcaster', 'epg'];

/** All stations, each with the user's own channel of it: the one that is surest of its country, then the best. */
export function stationsInLibrary(
  service: Service,
  owner: Owner,
  stations: readonly Station[],
): BroadcastStationDto[] {
  const { sportsCountries } = preferencesOf(service, owner);
  // Fewer countries mean less doubt: one gives 1, three give 3, and a channel with none known goes
  // last.
  const doubtOf = ({ countries }: Found) => countries?.length ?? Number.MAX_SAFE_INTEGER;
  const qualityOf = ({ name }: Found) => qualityRank(qualityOfName(name));
  const channels = findChannels(service, owner, stations).sort(
    (a, b) => doubtOf(a) - doubtOf(b) || qualityOf(b) - qualityOf(a),
  );
  return stations.map((station) => {
    // The first hit is the best one because of the sorting above. Stations are compared as
    // objects, so `shows` has to hold the very ones that were passed in.
    const channel = channels.find(({ shows }) => shows.includes(station));
    const card = channel ? shownCard(service, owner, channel) : null;
    return {
      ...station,
      matchedChannelId: card?.id ?? null,
      matchedChannelName: card?.name ?? null,
      matchedPlaylistId: card?.playlistId ?? null,
      matchedChannel: card,
      preferred: station.countryCode !== null && sportsCountries.includes(station.countryCode),
    };
  });
}

function shownCard(service: Service, owner: Owner, { playlistId, extId }: Found): ChannelDto | null {
  const card = itemCard(service, playlistId, 'l', extId);
  return card?.adult && preferencesOf(service, owner).adultMode === 'hidden' ? null : card;
}
