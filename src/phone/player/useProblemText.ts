/*
 * Turns the problem of what is playing into one translated text, or null without a problem. A
 * missing picture is told by its own lines, joined by spaces; otherwise the problem picks its key
 * from TEXTS.
 */
import { useTranslation } from 'react-i18next';
import { missingLines } from '@/playback/missingLines';
import { shownMissing } from '@/playback/playerState';
import { usePlaying } from '@/playback/usePlaying';

/** Why nothing plays; null while something does, or will. */
export function useProblemText(): string | null {
  const { t } = useTranslation();
  const problem = usePlaying((state) => state.problem);
  const missing = usePlaying(shownMissing);
  // Comes after the hooks, which have to run at each render.
  if (!problem) return null;
  return missing?.picture ? missingLines(missing, t).join(' ') : t(TEXTS[problem]);
}

const TEXTS = { noAddress: 'm.player.noStream', failed: 'player.errorGeneric', replaced: 'player.replaced' };
