import type { TFunction } from 'i18next';
import type { Missing } from '@/native/video/types';

/** Says which half of a stream is missing, and why. */
export function missingLines({ picture, sound }: Missing, t: TFunction): string[] {
  if (picture === 'onlyWhole') return [t('player.onlyWhole')];
  const line = (scrambled: string, unsupported: string, reason: string | null) => {
    if (!reason) return [];
    return reason === 'scrambled' ? t(scrambled) : t(unsupported, { codec: reason });
  };
  return [
    line('player.pictureScrambled', 'player.pictureUnsupported', picture),
    line('player.soundScrambled', 'player.soundUnsupported', sound),
  ].flat();
}
