import type { PreferencesDto } from '@/api/contracts/userData';
import type { MediaTrack } from '@/native/video/types';
import { findTrackFor } from './trackLabels';

export type TrackWishes = Pick<PreferencesDto, 'preferredAudioLang' | 'preferredSubLang'>;

/** What to select, if anything, and whether the wish is settled for this stream. */
export type Choice = { select?: number | null; isSettled: boolean };

type Tracks = { tracks: readonly MediaTrack[]; selected: number | null };

const isLanguage = (wish: string | null): wish is string => !!wish && wish !== 'original' && wish !== 'off';

export function audioChoice({ tracks, selected }: Tracks, { preferredAudioLang }: TrackWishes): Choice {
  if (tracks.length === 0) return { isSettled: false };
  const found = isLanguage(preferredAudioLang) ? findTrackFor(tracks, preferredAudioLang) : null;
  return found && found.index !== selected ? { select: found.index, isSettled: true } : { isSettled: true };
}

/** A subtitle in another language than the wanted one goes off; the wanted one may still be announced. */
export function textChoice({ tracks, selected }: Tracks, { preferredSubLang }: TrackWishes): Choice {
  if (!isLanguage(preferredSubLang)) return { isSettled: true };
  if (tracks.length === 0) return { isSettled: false };
  const found = findTrackFor(tracks, preferredSubLang);
  if (found) return { select: found.index, isSettled: true };
  return selected === null ? { isSettled: false } : { select: null, isSettled: false };
}
