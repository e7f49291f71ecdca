/*
 * Words what is missing of a stream as up to two lines, one for the picture and one for the sound.
 */
import type { TFunction } from 'i18next';
import type { Missing } from '@/native/video/types';
import { languageName } from './trackLabels';

/** Says which half of a stream is missing, and why. */
export function missingLines({ picture, sound }: Missing, t: TFunction): string[] {
  // These two reasons stand alone: a missing sound isn't mentioned beside them.
  if (picture === 'onlyWhole') return [t('player.onlyWhole')];
  if (picture === 'neverWhole') return [t('player.neverWhole')];
  const line = (scrambled: string, unsupported: string, reason?: string | null, language?: string | null) => {
    if (!reason) return [];
    const codec = [languageName(language ?? null), reason].filter(Boolean).join(', ');
    return reason === 'scrambled' ? t(scrambled) : t(unsupported, { codec });
  };
  // A half that isn't missing gives an empty array, which flat() removes.
  return [
    line('player.pictureScrambled', 'player.pictureUnsupported', picture),
    line('player.soundScrambled', 'player.soundUnsupported', sound?.reason, sound?.language),
  ].flat();
}
