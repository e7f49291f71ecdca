import { searchForm } from '../library/catalog';

/** Providers write "UK: Arena One FHD", "|DE| Arena One 4K" or "GER | ARENA 1 (BACKUP)". */
const COUNTRY = /^[^\p{L}\d]*([a-z]{2}(?![\p{L}\d])|[a-z]{3}(?=\s*[:|\]]))[^\p{L}\d]*/u;
const QUALITY =
  /(?<![\p{L}\d])(?:u?hd|fhd|sd|[48]k|hevc|h\.?26[45]|raw|low|vip|backup|\d\d ?fps|\d{3,4}[pi])(?![\p{L}\d])/gu;

/** A station's name without quality, blanks and accents. */
export const plainName = (name: string) =>
  searchForm(name)
    .replace(QUALITY, '')
    .replace(/[^\p{L}\d]+/gu, '');

/** Tells quickly which of many channels may be one of the stations. Channels' names come in their search form. */
export const likelyNames = (stations: readonly string[]): RegExp => {
  const partsOf = (name: string) =>
    searchForm(name)
      .replace(QUALITY, '')
      .match(/\p{L}+|\d+/gu) ?? [];
  const names = stations.map((name) => partsOf(name).join('.{0,3}')).filter(Boolean);
  return new RegExp(names.join('|') || '(?!)');
};

/** "AR" mostly means the language. */
const OTHER_CODES: Record<string, string | null> = { uk: 'GB', en: 'GB', ar: null };

/** The station that a channel is named after, and the code of two letters before it. */
export function stationOf(channelName: string): { station: string; countryCode: string | null } {
  const name = searchForm(channelName);
  const [prefix = '', code = ''] = COUNTRY.exec(name) ?? [];
  const countryCode = code in OTHER_CODES ? OTHER_CODES[code]! : code.toUpperCase();
  return {
    station: plainName(name.slice(prefix.length)),
    countryCode: code.length === 2 ? countryCode : null,
  };
}

/** Words that many clubs have in their names. */
const COMMON = new Set(
  'athletic,atletico,borussia,city,club,county,deportivo,dynamo,eintracht,football,inter,olympique,racing,rangers,real,rovers,saint,sporting,stade,town,united,wanderers'.split(
    ',',
  ),
);

const wordsOf = (name: string): string[] => searchForm(name).match(/[\p{L}\d]+/gu) ?? [];

/**
 * How a programme's title names both sides of a match. Guides shorten them ("Port Selwyn - Harrow"), so a
 * word of its own is enough for each; sides that have none need their whole names.
 */
export function namesMatch({ homeTeam, awayTeam }: { homeTeam: string; awayTeam: string }) {
  const sides = [homeTeam, awayTeam].filter(Boolean).map(wordsOf);
  const isOwn = (word: string, side: string[]) =>
    word.length > 3 && !COMMON.has(word) && !sides.some((other) => other !== side && other.includes(word));
  const wanted = sides.map((side) => ({
    whole: ` ${side.join(' ')} `,
    own: sides.length > 1 ? side.filter((word) => isOwn(word, side)) : [],
  }));
  return (title: string): boolean => {
    const words = wordsOf(title);
    const text = ` ${words.join(' ')} `;
    return wanted.every(({ whole, own }) => text.includes(whole) || own.some((word) => words.includes(word)));
  };
}
