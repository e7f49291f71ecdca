/*
 * Chooses the stations that show a fixture and gives each the address of its logo.
 */
import type { Service } from '../service';
import type { Station } from '../sports/findChannels';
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

/**
 * Fixture id and station name decide together, so fixtures differ in their stations; about six in
 * ten pass.
 */
export const broadcastersOf = ({ publicUrl }: Service, { id }: Fixture): Station[] =>
  BROADCASTERS.filter(({ name }) => chance(id, name) < 0.6).map((station) => ({
    ...station,
    logoUrl: artUrl(publicUrl, 'logo', encodeURIComponent(station.name)),
  }));
