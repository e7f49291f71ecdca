import { searchForm } from '../library/catalog';
import { countriesOfMark } from '../library/countries';

/** Providers write "UK: Arena One FHD", "|DE| Arena One 4K" or "GER | ARENA 1 (BACKUP)". */
const MARK = /^[^\p{L}\d]*(\p{L}{2,6})(?![\p{L}\d])[^\p{L}\d]*/u;
const QUALITY =
  /(?<![\p{L}\d])(?:u?hd|fhd|sd|[48]k|hevc|h\.?26[45]|raw|low|vip|backup|\d\d ?fps|\d{3,4}[pi])(?![\p{L}\d])/gu;

export const isCalled = (name: string, text: string) => searchForm(name).includes(searchForm(text));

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

/** The station that a channel is named after, and the countries that are told before it. */
export function stationOf(channelName: string): { station: string; countries: readonly string[] | null } {
  const name = searchForm(channelName);
  const [prefix = '', mark = ''] = MARK.exec(name) ?? [];
  const countries = countriesOfMark(mark);
  const isApart = countries !== null || (mark.length < 4 && /[:|\]]/.test(prefix));
  return { station: plainName(isApart ? name.slice(prefix.length) : name), countries };
}
