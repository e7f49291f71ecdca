import type { SourceTrack } from '../packets';
import type { MissingSound } from '../types';

/** What to tell of the sounds that can't be played: whoever hears their language in another one misses nothing. */
export const unheardOf = (
  heard: readonly Pick<SourceTrack, 'language'>[],
  others: readonly MissingSound[],
): MissingSound | null =>
  others.find(({ language }) => !heard.some((track) => track.language === language)) ?? null;
