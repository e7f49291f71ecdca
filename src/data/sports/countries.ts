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

/** In the reader's language. */
export function regionName(country: string, language: string, t: TFunction): string {
  if (isWorldwide(country)) return t('matchday.bcWorld');
  if (isEurope(country)) return t('matchday.bcEurope');
  // Those with a team but no code of their own, like Scotland, have a text.
  const name = country.toLowerCase().replace(/[^a-z]/g, '');
  return t(`matchday.country_${name}`, { defaultValue: stateName(country, language) });
}

function stateName(country: string, language: string): string {
  const code = countryCode(country);
  if (!code || language === 'en') return country;
  return new Intl.DisplayNames([language], { type: 'region' }).of(code) ?? country;
}

/** By their names in the reader's language, with what belongs to no country first. */
export function namedCountries<Item extends { country: string }>(
  items: readonly Item[],
  language: string,
  t: TFunction,
): (Item & { name: string })[] {
  const { compare } = new Intl.Collator(language);
  return items
    .map((item) => ({ ...item, name: regionName(item.country, language, t) }))
    .sort((a, b) => Number(isRegion(b.country)) - Number(isRegion(a.country)) || compare(a.name, b.name));
}

const FIRST_FLAG_LETTER = 0x1f1e6;
