import type { BroadcastStationDto, ChannelSuggestionDto } from '../../src/api/contracts/sports';
import { playlistIdsOf } from '../library/playlists';
import { searchItems } from '../library/reading';
import { preferencesOf } from '../preferences';
import type { Owner, Service } from '../service';
import type { Fixture } from './leagues';
import { chance } from './random';
import { SPORT_STATIONS } from './stations';
import { artUrl } from './titleFacts';

/** The sample provider's sport stations, and two that no list has. */
const BROADCASTERS = [
  ...SPORT_STATIONS,
  { name: 'Arena Worldwide', country: null, countryCode: null },
  { name: 'Donau Sport', country: 'Austria', countryCode: 'AT' },
];

const broadcastersOf = ({ id }: Fixture) => BROADCASTERS.filter(({ name }) => chance(id, name) < 0.6);

export const broadcasterNames = (fixture: Fixture) => broadcastersOf(fixture).map(({ name }) => name);

export function fixtureBroadcasters(service: Service, owner: Owner, fixture: Fixture): BroadcastStationDto[] {
  const playlistIds = playlistIdsOf(service, owner);
  const { sportsCountries } = preferencesOf(service, owner);
  return broadcastersOf(fixture).map(({ name, country, countryCode }) => {
    const [match] = searchItems(service, playlistIds, 'l', name, 1);
    return {
      name,
      country,
      countryCode,
      logoUrl: artUrl(service.publicUrl, 'logo', encodeURIComponent(name)),
      matchedChannelId: match?.id ?? null,
      matchedChannelName: match?.name ?? null,
      matchedPlaylistId: match?.playlistId ?? null,
      preferred: countryCode !== null && sportsCountries.includes(countryCode),
    };
  });
}

/** The user's own channels that show a match, those of their countries first. */
export function fixtureChannels(service: Service, owner: Owner, fixture: Fixture): ChannelSuggestionDto[] {
  const playlistIds = playlistIdsOf(service, owner);
  const { sportsCountries, adultMode } = preferencesOf(service, owner);
  const rank = (code: string | null) => {
    const place = sportsCountries.indexOf(code ?? '');
    return place < 0 ? sportsCountries.length : place;
  };
  return broadcastersOf(fixture)
    .sort((a, b) => rank(a.countryCode) - rank(b.countryCode))
    .flatMap(({ name }) => searchItems(service, playlistIds, 'l', name, 3))
    .filter(({ adult }) => !(adult && adultMode === 'hidden'))
    .map(({ playlistId, id, extId, name, logoUrl, adult }) => ({
      fixtureId: fixture.id,
      playlistId,
      channelId: id,
      extId,
      channelName: name,
      groupName: null,
      logoUrl,
      source: 'broadcaster',
      confidence: 1,
      adult,
    }));
}
