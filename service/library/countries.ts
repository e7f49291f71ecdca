import { countryCode } from '../../src/api/contracts/countryCode';
import { searchForm } from './catalog';

/** What lists write for a country beside its code of two letters. */
const OTHER_MARKS = {
  AE: 'UAE',
  AL: 'ALB',
  AR: 'ARG',
  AT: 'AUT',
  AU: 'AUS',
  BA: 'BIH',
  BE: 'BEL',
  BG: 'BUL BGR',
  BR: 'BRA',
  CA: 'CAN',
  CH: 'SUI CHE',
  CL: 'CHI CHL',
  CN: 'CHN',
  CO: 'COL',
  CY: 'CYP',
  CZ: 'CZE',
  DE: 'GER DEU',
  DK: 'DEN DNK',
  EG: 'EGY',
  ES: 'ESP SPA',
  FI: 'FIN',
  FR: 'FRA FRE',
  GB: 'UK ENG GBR SCO WAL',
  GR: 'GRE GRC',
  HR: 'CRO HRV',
  HU: 'HUN',
  IE: 'IRL IRE',
  IL: 'ISR',
  IN: 'IND',
  IR: 'IRN',
  IT: 'ITA',
  JP: 'JPN',
  KR: 'KOR',
  MA: 'MAR',
  MK: 'MKD',
  MX: 'MEX',
  NG: 'NGA',
  NL: 'NED NLD HOL',
  NO: 'NOR',
  NZ: 'NZL',
  PK: 'PAK',
  PL: 'POL',
  PT: 'POR PRT',
  QA: 'QAT',
  RO: 'ROU ROM',
  RS: 'SRB',
  RU: 'RUS',
  SA: 'KSA SAU',
  SE: 'SWE',
  SI: 'SLO SVN',
  SK: 'SVK',
  TR: 'TUR',
  UA: 'UKR',
  US: 'USA',
  ZA: 'RSA ZAF',
};

const ARAB = 'AE BH DZ EG IQ JO KW LB LY MA OM PS QA SA SD SY TN YE';
const AFRICAN =
  'AO BF BI BJ BW CD CF CG CI CM CV DJ DZ EG ER ET GA GH GM GN GQ GW KE KM LR LS LY MA MG ML MR MU MW MZ NA NE NG RW SC SD SL SN SO SS ST SZ TD TG TN TZ UG ZA ZM ZW';
const LATIN = 'AR BO CL CO CR CU DO EC GT HN MX NI PA PE PR PY SV UY VE';

/** Some stand for a language or a part of the world, though others are called so by their code. */
const SEVERAL = {
  AR: `${ARAB} AR`,
  ARA: ARAB,
  ARAB: ARAB,
  ARABIC: ARAB,
  AF: AFRICAN,
  AFR: AFRICAN,
  AFRICA: AFRICAN,
  EN: 'GB US CA AU IE',
  EXYU: 'BA HR ME MK RS SI',
  LA: LATIN,
  LAT: LATIN,
  LATAM: LATIN,
  LATIN: LATIN,
  LATINO: LATIN,
};

const COUNTRIES_OF = new Map([
  ...Object.entries(OTHER_MARKS).flatMap(([code, marks]) =>
    marks.split(' ').map((mark): [string, string[]] => [mark, [code]]),
  ),
  ...Object.entries(SEVERAL).map(([mark, codes]): [string, string[]] => [mark, codes.split(' ')]),
]);

/** The codes of the countries that a mark like "UK", "GER" or "LATAM" stands for; null when it is none. */
export function countriesOfMark(mark: string): readonly string[] | null {
  const code = mark.toUpperCase();
  return COUNTRIES_OF.get(code) ?? (namesByCode().has(code) ? [code] : null);
}

/** Those that a group of channels is from, like "DE | Sport", "USA Sports" or "Deutschland". */
export function countriesOfGroup(group: string): readonly string[] | null {
  const words = wordsOf(group);
  const marked = countriesOfMark(words[0] ?? '');
  if (marked) return marked;
  for (let from = 0; from < words.length; from++)
    for (let to = from + 1; to <= from + 3; to++) {
      const code = codesByName().get(words.slice(from, to).join(' '));
      if (code) return [code];
    }
  return null;
}

/** What a country that is named in English is called in all languages of the app. */
export const namesOfCountry = (name: string): readonly string[] =>
  NATIONS[name] ?? namesByCode().get(countryCode(name) ?? '') ?? [];

/** They have no code of their own, but teams. */
const NATIONS: Record<string, readonly string[]> = {
  England: ['İngiltere', 'Inglaterra', 'Angleterre', 'Inghilterra', 'Engeland', 'Англия', 'إنجلترا'],
  Scotland: ['İskoçya', 'Schottland', 'Escocia', 'Écosse', 'Scozia', 'Schotland', 'Escócia', 'Шотландия'],
  Wales: ['Galler', 'Gales', 'Pays de Galles', 'Galles', 'Уэльс', 'ويلز'],
  'Northern Ireland': [
    'Kuzey İrlanda',
    'Nordirland',
    'Irlanda del Norte',
    'Irlande du Nord',
    'Irlanda del Nord',
  ],
};

const LANGUAGES = ['en', 'tr', 'de', 'es', 'fr', 'it', 'nl', 'pt', 'ru', 'ar'];

const wordsOf = (name: string): string[] => searchForm(name).match(/[\p{L}\d]+/gu) ?? [];

let names: Map<string, string[]> | undefined;

function namesByCode(): Map<string, string[]> {
  if (names) return names;
  const letters = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ'];
  const languages = LANGUAGES.map(
    (each) => new Intl.DisplayNames(each, { type: 'region', fallback: 'none' }),
  );
  names = new Map();
  for (const code of letters.flatMap((a) => letters.map((b) => a + b))) {
    // Codes of former days stand for those of today, and nobody means Tuvalu by "TV".
    const isMeant = code !== 'TV' && new Intl.Locale(`und-${code}`).region === code;
    const called = isMeant ? languages.flatMap((language) => language.of(code) ?? []) : [];
    if (called.length > 0) names.set(code, called);
  }
  return names;
}

let codes: Map<string, string> | undefined;

function codesByName(): Map<string, string> {
  codes ??= new Map(
    [...namesByCode()].flatMap(([code, called]) =>
      called.map((name): [string, string] => [wordsOf(name).join(' '), code]),
    ),
  );
  return codes;
}
