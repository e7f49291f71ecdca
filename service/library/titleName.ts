import { countriesOfMark } from './countries';

/** What a provider's name for a film or a series says. */
export type TitleName = {
  name: string;
  year: number | null;
  /** Of the copy, where the name tells it: "FR - " has French sound, and mostly the French title. */
  language: string | null;
  /**
   * The code of one that stands behind the name, as in "(UK)": the copy's, or the title's own. Without brackets
   * it stays in the name as well, since it may belong there.
   */
  country?: string;
};

/** Languages and countries as lists write them before a name, by the language that is meant. */
const LANGUAGE_MARKS: Record<string, string> = {
  ar: 'AR ARA ARAB ARABIC',
  bg: 'BG BUL',
  cs: 'CZ CZE',
  da: 'DK DAN',
  de: 'DE GER DEU AT CH GERMAN',
  el: 'GR GRE',
  en: 'EN ENG UK GB US USA CA AU ENGLISH',
  es: 'ES ESP SPA MX LAT LATAM SPANISH',
  fa: 'IR FA',
  fi: 'FI FIN',
  fr: 'FR FRA FRE VF FRENCH',
  he: 'IL HE',
  hi: 'IN HI HIN HINDI',
  hr: 'HR CRO',
  hu: 'HU HUN',
  it: 'IT ITA ITALIAN',
  ja: 'JP JPN',
  ko: 'KR KOR',
  nl: 'NL DUTCH',
  no: 'NO NOR',
  pl: 'PL POL POLISH',
  pt: 'PT POR BR PORTUGUESE',
  ro: 'RO ROM ROU',
  ru: 'RU RUS RUSSIAN',
  sq: 'AL ALB',
  sr: 'RS SRB',
  sv: 'SE SWE',
  tr: 'TR TUR TURKISH',
  zh: 'CN CHN',
};
const LANGUAGE_OF = new Map(
  Object.entries(LANGUAGE_MARKS).flatMap(([language, marks]) =>
    marks.split(' ').map((mark) => [mark, language]),
  ),
);

const LANGUAGE = [...LANGUAGE_OF.keys()].join('|');
const QUALITY = '8K|4K|UHD|FHD|QHD|HD|SD|HDR10\\+?|HDR|DV|3D|MULTI|DUAL|VOD';
/** With French subtitles. Before a name it stands for a French list, behind it for the copy alone. */
const SUBTITLED = 'VOSTFR|VOST|VO';
/** In capitals only: "It", "Us" and "Cam" are films. */
const COPY = `${SUBTITLED}|DUBBED|DUB|SUBBED|SUBS|SUB|CAM|TS`;
/** Who streams it. Only before a name: "Grade A+" and "Inside HBO" are names themselves. */
const STREAMED_BY = 'NF|D\\+|A\\+|P\\+|AMZ|HBO|HULU';

const MARK = `${LANGUAGE}|${QUALITY}|${SUBTITLED}|${STREAMED_BY}`;
/** Stars part only behind a mark, since some names are written with them. */
const PARTING = '|┃:)\\]}★●▎';
const LEADING_MARK = new RegExp(
  `^[\\s|┃([{]*(?:(${LANGUAGE}|${QUALITY}|${STREAMED_BY})|(${SUBTITLED}))(?:\\s*[${PARTING}][\\s${PARTING}-]*|\\s+[-–]\\s*|[-–]\\s+|[-–/ ](?=(?:${MARK})\\s*[-–${PARTING}]))`,
);
const TRAILING_MARK = new RegExp(
  `(?<=\\S)(?:\\s+[|-]?\\s*(?:${QUALITY}|${COPY})|\\s*[([{|]\\s*(${LANGUAGE}|${QUALITY}|${COPY})\\s*[)\\]}|]?)$`,
);
/** From here on only the copy is described, down to who made it. */
const RELEASE =
  /(?<=\S)[\s([]+(?:2160p|1080[pi]|720p|576p|480p|[xh][ .]?26[45]|hevc|web[ -]?dl|web[ -]?rip|blu-?ray|b[dr]rip|dvdrip|hdrip|remux)(?![\p{L}\d]).*$/iu;
const SEASON = /(?<=\S)[\s-]+S\d{1,3}(?!\p{L}).*$/iu;
/** What stands before it is the name, and all behind it tells of the copy. */
const YEAR_IN_BRACKETS = /(?<=\S)\s*[([{]\s*(\d{4})\s*[)\]}].*$/;
const YEAR_BEFORE = /^[([{]\s*(\d{4})\s*[)\]}]/;
const YEAR_AT_END = /(?<=\S)[\s-]+(\d{4})$/;

export function titleNameOf(given: string, thisYear: number): TitleName {
  let language: string | null = null;
  let country: string | undefined;
  let text = given.trim();
  const cut = (mark: RegExp) => {
    const found = mark.exec(text);
    const rest = found && text.replace(mark, '').trim();
    if (!rest) return false; // a name that looks like a mark is still one
    language ??= LANGUAGE_OF.get(found[1] ?? '') ?? (found[2] ? 'fr' : null);
    if (mark === TRAILING_MARK) country ??= countryOf(found[1]);
    text = rest;
    return true;
  };
  while (cut(LEADING_MARK));
  // Letters on their own are an abbreviation.
  text = text.replace(/(?<=[\p{L}\d]{2})[._]|[._](?=[\p{L}\d]{2})/gu, ' ');
  cut(SEASON);
  cut(RELEASE);
  while (cut(TRAILING_MARK));
  let year: number | null = null;
  for (const place of [YEAR_IN_BRACKETS, YEAR_BEFORE, YEAR_AT_END]) {
    const found = Number(place.exec(text)?.[1]);
    if (year === null && found >= 1900 && found <= thisYear + 1 && cut(place)) year = found;
  }
  while (cut(TRAILING_MARK));
  const name = text.replace(/\s+/g, ' ').replace(/[\s|:,-]+$/, '');
  // In capitals all through, it can be a word.
  if (name !== name.toUpperCase()) country ??= countryOf(/ (US|UK)$/.exec(name)?.[1]);
  return { name: name || given.trim(), year, language, ...(country && { country }) };
}

/** Longer marks are languages, and "SD" is no country but a quality. */
function countryOf(mark = ''): string | undefined {
  const countries = /^(?:[A-Z]{2}|USA)$/.test(mark) && LANGUAGE_OF.has(mark) ? countriesOfMark(mark) : null;
  return countries?.length === 1 ? countries[0] : undefined;
}
