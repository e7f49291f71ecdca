import type { TFunction } from 'i18next';
import type { BroadcastStationDto } from '@/api/contracts/sports';
import { isRegion, regionFlag } from './countries';

export type BroadcastCountry = {
  /** As the service names it. */
  id: string;
  flag: string;
  /** Those in the user's library first. */
  stations: BroadcastStationDto[];
  inLibrary: number;
};

/** In the order in which the countries come up. */
export function groupByCountry(stations: readonly BroadcastStationDto[]): BroadcastCountry[] {
  const countries = new Map<string, BroadcastStationDto[]>();
  for (const station of stations) {
    const country = station.country ?? 'World';
    countries.set(country, [...(countries.get(country) ?? []), station]);
  }
  return [...countries].map(([id, members]) => {
    const own = members.filter(isInLibrary);
    return {
      id,
      flag: regionFlag(id, members.find(({ countryCode }) => countryCode)?.countryCode),
      stations: [...own, ...members.filter((station) => !isInLibrary(station))],
      inLibrary: own.length,
    };
  });
}

export const isInLibrary = ({ matchedChannelId }: BroadcastStationDto) => !!matchedChannelId;

/** Whether the user has a station, and what it is called there if that differs. */
export function stationNote(station: BroadcastStationDto, t: TFunction): string {
  if (!isInLibrary(station)) return t('matchday.bcNotInList');
  const { name, matchedChannelName } = station;
  const isNamedElse = matchedChannelName && matchedChannelName !== name;
  return [t('matchday.bcInYourList'), isNamedElse && matchedChannelName].filter(Boolean).join(' · ');
}

const ownFirst = (a: BroadcastCountry, b: BroadcastCountry) =>
  Number(b.inLibrary > 0) - Number(a.inLibrary > 0);

/** Where the user can watch comes first, then what is shown everywhere. */
export const broadcastCountries = (stations: readonly BroadcastStationDto[]) =>
  groupByCountry(stations).sort((a, b) => ownFirst(a, b) || Number(isRegion(b.id)) - Number(isRegion(a.id)));

const MAX_FLAGS = 6;

export function broadcastSummary(stations: readonly BroadcastStationDto[]) {
  const countries = groupByCountry(stations).sort(ownFirst);
  const flags = new Set(countries.map(({ flag }) => flag));
  return {
    flags: [...flags].slice(0, MAX_FLAGS),
    countries: countries.length,
    stations: stations.length,
  };
}
