import type { TFunction } from 'i18next';

const GLOBE = '🌍';

/** The flag of a country code of two letters; a globe for everything else. */
export function flagOf(code: string | null | undefined): string {
  if (!/^[a-z]{2}$/i.test(code ?? '')) return GLOBE;
  const letters = [...code!.toUpperCase()].map((letter) => letter.charCodeAt(0) - 65);
  return String.fromCodePoint(...letters.map((letter) => FIRST_FLAG_LETTER + letter));
}

/** The service names countries in English. */
export const flagOfCountry = (name: string | null | undefined): string =>
  flagOf(codeByName().get(name?.trim() ?? ''));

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

/** Names that sports use and the browser's own list lacks. */
const OTHER_NAMES = {
  GB: ['England', 'Scotland', 'Wales', 'Northern Ireland'],
  IE: ['Republic of Ireland'],
  US: ['USA'],
  TR: ['Turkey', 'Türkiye'],
  NL: ['The Netherlands'],
  CZ: ['Czechia', 'Czech Republic'],
  BA: ['Bosnia and Herzegovina'],
  CI: ['Ivory Coast'],
  HK: ['Hong Kong'],
  XK: ['Kosovo'],
};

let codes: Map<string, string> | undefined;

function codeByName(): Map<string, string> {
  if (codes) return codes;
  const names = new Intl.DisplayNames(['en'], { type: 'region', fallback: 'none' });
  const letters = Array.from({ length: 26 }, (_, i) => String.fromCharCode(65 + i));
  codes = new Map();
  for (const code of letters.flatMap((a) => letters.map((b) => a + b))) {
    const name = names.of(code);
    // Codes of former days stand for those of today.
    if (name) codes.set(name, new Intl.Locale(`und-${code}`).region ?? code);
  }
  for (const [code, others] of Object.entries(OTHER_NAMES)) for (const name of others) codes.set(name, code);
  return codes;
}
