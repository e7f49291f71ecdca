/*
 * Turns what is known of a playlist's access into addresses that a player can open, without asking
 * the network or keeping any state. `composeStream` takes the first source that fits: the item's
 * own address, the playlist's direct one, then one built from the Xtream account. `composeCatchup`
 * builds replays for Xtream accounts only. Both encode the account's parts and cut the base's end
 * slashes with the same helpers, and give null when something needed is lacking.
 */
import type { StreamAccess } from '@/api/contracts/playlists';

export type StreamTarget = {
  url: string;
  /** Tried in this order when `url` fails. */
  fallbackUrls: string[];
  /**
   * Lower case and without a dot. Null when the address shows none, and for replays.
   */
  containerExt: string | null;
};

export type StreamKind = 'live' | 'movie' | 'series';

/** What an item tells of its stream. Many have an address of their own. */
export type Playable = { extId: string; containerExt?: string | null; streamUrl?: string | null };

/** The address that plays an item; null when its playlist can't form one. Holds the account's password. */
export function composeStream(
  access: StreamAccess | null,
  kind: StreamKind,
  { extId, containerExt = null, streamUrl }: Playable,
): StreamTarget | null {
  // Comes before the check of `access`, so an item with its own address plays even when its
  // playlist's access is null.
  if (streamUrl) return plainTarget(streamUrl);
  if (!access) return null;
  if (access.kind === 'direct' && access.directUrl) return plainTarget(access.directUrl);
  if (access.kind !== 'xtream' || !access.base || !extId) return null;
  if (kind !== 'live') {
    const ext = cleanExt(containerExt, 'mp4');
    return { url: xtreamUrl(access, kind, extId, ext), fallbackUrls: [], containerExt: ext };
  }
  // Live takes its extension from the account, not from the item: ".M3U8 " becomes `m3u8` with
  // `ts` as the fallback. Any extension other than `ts` falls back to `ts`.
  const ext = cleanExt(access.containerExtLive, 'ts');
  return {
    url: xtreamUrl(access, kind, extId, ext),
    fallbackUrls: [xtreamUrl(access, kind, extId, ext === 'ts' ? 'm3u8' : 'ts')],
    containerExt: ext,
  };
}

/** The address that replays a past programme. `start` is an ISO time; the provider wants its own clock's. */
export function composeCatchup(
  access: StreamAccess | null,
  extId: string,
  start: string,
  durationMin: number,
): StreamTarget | null {
  // An unreadable `start` makes this NaN, which the next line must catch: `toISOString` throws on
  // an invalid date.
  const startMs = Date.parse(start) + (access?.timeshiftUtcOffsetMinutes ?? 0) * 60_000;
  // `!(durationMin > 0)` also turns away NaN, which `durationMin <= 0` would let through.
  if (access?.kind !== 'xtream' || !access.base || Number.isNaN(startMs) || !(durationMin > 0)) return null;
  // `toISOString` writes UTC, but the offset is already added, so the digits are those of the
  // provider's clock: 23:30Z with 60 minutes reads 00:30 on the next day.
  const [date, time] = new Date(startMs).toISOString().slice(0, 16).split('T') as [string, string];
  const providerStart = `${date}:${time.replace(':', '-')}`;
  const duration = Math.ceil(durationMin);
  const base = withoutEndSlashes(access.base);
  const [user, password, stream] = [access.username, access.password, extId].map(encoded);
  // The query has the start encoded, its colon as `%3A`; the path of the fallback has it plain.
  return {
    url: `${base}/streaming/timeshift.php?username=${user}&password=${password}&stream=${stream}&start=${encoded(providerStart)}&duration=${duration}`,
    fallbackUrls: [`${base}/timeshift/${user}/${password}/${duration}/${providerStart}/${stream}.m3u8`],
    containerExt: null,
  };
}

const plainTarget = (url: string): StreamTarget => ({ url, fallbackUrls: [], containerExt: extOf(url) });

const xtreamUrl = (
  { base, username, password }: StreamAccess,
  kind: StreamKind,
  extId: string,
  ext: string,
) =>
  `${[withoutEndSlashes(base ?? ''), kind, encoded(username), encoded(password), encoded(extId)].join('/')}.${ext}`;

const encoded = (part: string | undefined) => encodeURIComponent(part ?? '');

const withoutEndSlashes = (base: string) => base.replace(/\/+$/, '');

/**
 * Two to five word characters, so nothing with a dot, a slash or a space gets through.
 */
const isExt = (text: string) => /^\w{2,5}$/.test(text);

function cleanExt(given: string | null, fallback: string): string {
  const ext = (given ?? '').trim().toLowerCase().replace(/^\./, '');
  return isExt(ext) ? ext : fallback;
}

function extOf(url: string): string | null {
  // The query goes first: "stream.M3U8?token=1.2" would otherwise end in "2". Without any dot the
  // whole path is tested, and its slashes make it fail.
  const path = url.split(/[?#]/, 1)[0] ?? '';
  const ext = path.slice(path.lastIndexOf('.') + 1).toLowerCase();
  return isExt(ext) ? ext : null;
}
