import type { PreferencesDto } from '@/api/contracts/userData';
import type { MediaTrack } from '@/native/video/types';
import { findTrackFor } from './trackLabels';

export type TrackWishes = Pick<PreferencesDto, 'preferredAudioLang' | 'preferredSubLang'>;

/** What to select, if anything, and whether the wish is settled for this stream. */
export type Choice = { select?: number | null; isSettled: boolean };

type Tracks = { tracks: readonly MediaTrack[]; selected: number | null };

const isLanguage = (wish: string | null): wish is string => !!wish && wish !== 'original' && wish !== 'off';

/** `chosen` is what the viewer has taken by hand before the stream was opened anew: it counts more than the wish. */
export function audioChoice(
  { tracks, selected }: Tracks,
  { preferredAudioLang }: TrackWishes,
  chosen?: MediaTrack,
): Choice {
  if (tracks.length === 0) return { isSettled: false };
  const wished = isLanguage(preferredAudioLang) ? findTrackFor(tracks, preferredAudioLang) : null;
  const found = (chosen && findAgain(tracks, chosen)) ?? wished;
  return found && found.index !== selected ? { select: found.index, isSettled: true } : { isSettled: true };
}

/** A subtitle in another language than the wanted one goes off; the wanted one may still be announced. */
export function textChoice(
  { tracks, selected }: Tracks,
  { preferredSubLang }: TrackWishes,
  chosen?: MediaTrack | null,
): Choice {
  if (chosen === undefined && !isLanguage(preferredSubLang)) return { isSettled: true };
  if (tracks.length === 0) return { isSettled: false };
  if (chosen === null) return { select: null, isSettled: true };
  const again = chosen && findAgain(tracks, chosen);
  if (again) return { select: again.index, isSettled: true };
  if (!isLanguage(preferredSubLang)) return { isSettled: true };
  const found = findTrackFor(tracks, preferredSubLang);
  if (found) return { select: found.index, isSettled: true };
  return selected === null ? { isSettled: false } : { select: null, isSettled: false };
}

/** Another address may number its tracks otherwise. */
function findAgain(tracks: readonly MediaTrack[], { index, language, isForDisabled }: MediaTrack) {
  const isLike = (track: MediaTrack) =>
    track.language === language && !track.isForDisabled === !isForDisabled;
  const found = tracks.find((track) => track.index === index && isLike(track)) ?? tracks.find(isLike);
  return found ?? (language ? findTrackFor(tracks, language) : null);
}
