import { thumbHashToDataURL } from 'thumbhash';
import { DEFAULT_API_BASE, getApiBase } from '@/api/http';
import { BoundedMap } from '@/data/boundedMap';
import { platform } from '@/native/device';

/** Widths to ask for, in px of the picture. */
export const GRID_ART_WIDTH = 300;
export const LANDSCAPE_ART_WIDTH = 500;
export const LIST_LOGO_WIDTH = 92;

/** Art as it is. A page that came over https loads none over http, so that comes through the service. */
export function artUrl(url: string | null | undefined): string | null {
  const art = trimmed(url);
  const isBlocked = apiBase.startsWith('https:') && /^http:/i.test(art ?? '');
  return isBlocked ? proxiedImageUrl(art, { w: GRID_ART_WIDTH }) : art;
}

/** What a TV card loads: the smallest rendition that covers it, wherever the art comes from. */
function tvCardRenderUrl(url: string | null | undefined, width: number): string | null {
  const art = trimmed(url);
  if (!art?.includes(TMDB_IMAGE_HOST)) return proxiedImageUrl(art, { w: width });
  return art.replace(/\/t\/p\/(?:w\d+|original)\//, `/t/p/w${atLeast(TMDB_WIDTHS, width)}/`);
}

/** Through the service, which shrinks foreign art; relative paths and the service's own stay. */
export function proxiedImageUrl(url: string | null | undefined, { w }: { w: number }): string | null {
  const art = trimmed(url);
  if (!art || !/^https?:\/\//i.test(art) || art.startsWith(apiBase)) return art;
  return `${apiBase}${PROXY_PATH}${encodeURIComponent(art)}&w=${atLeast(PROXY_WIDTHS, w)}`;
}

/** What a card loads for its art. */
export const cardArtUrl = (url: string | null | undefined, width: number) =>
  platform.isTV ? tvCardRenderUrl(url, width) : proxiedImageUrl(url, { w: width });

/** For art as large as the screen. */
export function upgradeTmdbSize(url: string | null | undefined): string | null {
  const art = trimmed(url);
  if (!art?.includes(TMDB_IMAGE_HOST)) return proxiedImageUrl(art, { w: 780 });
  return art.replace(/\/t\/p\/w(?:300|342|500)\//, '/t/p/w780/');
}

export const isProxied = (url: string) => url.includes(PROXY_PATH);

/** A blurred picture of a few bytes, shown until the poster has loaded. */
export function thumbhashDataUrl(hash: string | null | undefined): string | null {
  if (!hash) return null;
  const known = placeholders.get(hash);
  if (known !== undefined) return known;
  const dataUrl = decodeThumbhash(hash);
  placeholders.set(hash, dataUrl);
  placeholders.trim();
  return dataUrl;
}

const TMDB_IMAGE_HOST = 'image.tmdb.org';
const TMDB_WIDTHS = [92, 154, 185, 300, 342, 500, 780];
const PROXY_WIDTHS = [92, 154, 185, 300, 500, 780];
const PROXY_PATH = '/img?u=';

const trimmed = (url: string | null | undefined) => url?.trim() || null;

const placeholders = new BoundedMap<string, string | null>(500);

let apiBase = DEFAULT_API_BASE;
getApiBase().then(
  (base) => {
    apiBase = base.replace(/\/+$/, '');
  },
  () => {}, // the built-in address serves as well
);

const atLeast = (widths: readonly number[], wanted: number) => widths.find((width) => width >= wanted) ?? 780;

function decodeThumbhash(hash: string): string | null {
  const digits = hash.split('=', 1)[0]!.replace(/[^A-Za-z0-9+/]/g, '');
  const whole = digits.length % 4 === 1 ? digits.slice(0, -1) : digits;
  const bytes = Uint8Array.from(atob(whole), (char) => char.charCodeAt(0));
  if (bytes.length < 5) return null;
  try {
    return thumbHashToDataURL(bytes);
  } catch {
    return null; // a hash that no encoder wrote
  }
}
