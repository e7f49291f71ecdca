/*
 * Makes a playback request for a single film, from an address of its own or one composed with the
 * access to its playlist.
 */
import type { MovieCardDto } from '@/api/contracts/catalog';
import { filmRef } from '@/api/contracts/refs';
import { fetchStreamAccess } from '@/data/streams/streamAccess';
import { composeStream } from '@/data/streams/streams';
import type { VodPlayback } from './request';

type Film = Pick<MovieCardDto, 'playlistId' | 'extId' | 'tmdbId' | 'containerExt' | 'streamUrl' | 'adult'> & {
  title: string;
  itemId: string;
};

/** Null when its playlist has no address for it. */
export async function filmPlayback(film: Film): Promise<VodPlayback | null> {
  const { playlistId, itemId, streamUrl, title, adult } = film;
  // A film that brings its own address needs no access, which spares the wait for a request.
  const access = streamUrl ? null : await fetchStreamAccess(playlistId);
  const target = composeStream(access, 'movie', film);
  return target && { type: 'vod', title, url: target.url, canonicalRef: filmRef(film), itemId, adult };
}
