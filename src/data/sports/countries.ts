import type { TFunction } from 'i18next';
import { countryCode } from '@/api/contracts/countryCode';

const GLOBE = '🌍';

/** The flag of a country code of two letters; a globe for everything else. */
export function flagOf(code: string | null | undefined): string {
  if (!/^[a-z]{2}$/i.test(code ?? '')) return GLOBE;
  const letters = [...code!.toUpperCase()].map((letter) => letter.charCodeAt(0) - 65);
  return String.fromCodePoint(...letters.map((letter) => FIRST_FLAG_LETTER + letter));
}

/** The service names countries in English. */
export const flagOfCountry = (name: string | null | undefined): string => flagOf(countryCode(name));

const isOneOf = (label: string, names: readonly string[]) => names.includes(label.trim().toLowerCase());

const isWorldwide = (label: string) => isOneOf(label, ['', 'world', 'worldwide', 'international']);
const isEurope = (label: string) => isOneOf(label, ['europe']);

/** What is listed before the countries. */
export const isRegion = (country: string) => isWorldwide(country) || isEurope(country);

export function regionFlag(country: string, code?: string | null): string {
  if (isWorldwide(country)) return flagOf(null);
  if (isEurope(country)) return flagOf('EU');
  return code ? flagOf(code) : flagOfCountry(country);
}

export function regionName(country: string, t: TFunction): string {
  if (isWorldwide(country)) return t('matchday.bcWorld');
  return isEurope(country) ? t('matchday.bcEurope') : country;
}

const FIRST_FLAG_LETTER = 0x1f1e6;
