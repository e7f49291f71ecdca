import {
  dropSubtitle,
  isSubtitleBusy,
  loadSubtitle,
  searchSubtitles,
  useOnlineSubtitles,
} from '@/playback/onlineSubtitles';
import { steppedOffset } from '@/playback/subtitleOffset';
import { BACK, OFF, ONLINE, RETRY, TIMING } from './menuRows';
import { closeMenu } from './osdState';
import { engine, usePlayer } from './playerStore';
import { chooseText } from './streamEvents';

/** OK on a row of the subtitles. True when that was all the user wanted there. */
export function chooseSubtitleRow(id: string): boolean {
  if (id === TIMING) setTextOffset(0);
  else if (id === BACK) closeOnlinePage();
  else if (id === ONLINE || id === RETRY) openOnlinePage();
  else if (usePlayer.getState().menu?.isOnline) void showResult(Number(id));
  else {
    dropSubtitle();
    engine.showSubtitles(null);
    chooseText(id === OFF ? null : Number(id));
    return true;
  }
  return false;
}

/** Left and Right: the timing, and the way between the two pages. False when the row has no use for them. */
export function turnSubtitleRow(by: -1 | 1): boolean {
  const { menu, textOffsetMs } = usePlayer.getState();
  if (menu?.kind !== 'subtitle') return false;
  if (menu.row === TIMING) {
    if (!isSubtitleBusy()) setTextOffset(steppedOffset(textOffsetMs, by));
    return true;
  }
  if (by === 1 && menu.row === ONLINE) openOnlinePage();
  return by === -1 && closeOnlinePage();
}

/** False when it isn't open. */
export function closeOnlinePage(): boolean {
  const { menu } = usePlayer.getState();
  if (!menu?.isOnline) return false;
  usePlayer.setState({ menu: { ...menu, isOnline: false, row: ONLINE } });
  return true;
}

function openOnlinePage() {
  const { menu } = usePlayer.getState();
  const { chosen, results } = useOnlineSubtitles.getState();
  if (!menu) return;
  const isListed = results.some(({ fileId }) => fileId === chosen?.fileId);
  usePlayer.setState({ menu: { ...menu, isOnline: true, row: isListed ? `${chosen?.fileId}` : BACK } });
  if (results.length === 0) void searchSubtitles();
}

async function showResult(fileId: number) {
  const result = useOnlineSubtitles.getState().results.find((other) => other.fileId === fileId);
  if (!result || isSubtitleBusy()) return;
  const cues = await loadSubtitle(result);
  if (!cues) return;
  chooseText(null);
  engine.showSubtitles(cues);
  if (usePlayer.getState().menu?.kind === 'subtitle') closeMenu();
}

function setTextOffset(textOffsetMs: number) {
  engine.setTextOffset(textOffsetMs);
  usePlayer.setState({ textOffsetMs });
}
