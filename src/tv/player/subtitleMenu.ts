import { isSubtitleBusy, searchSubtitles } from '@/playback/onlineSubtitles';
import { steppedOffset } from '@/playback/subtitleOffset';
import { chooseText, setTextOffset, showSubtitle } from '@/playback/tracks';
import { BACK, OFF, ONLINE, RETRY, TIMING } from './menuRows';
import { closeMenu } from './osdState';
import { player, playing, useOsd } from './osdStore';

/** OK on a row of the subtitles. True when that was all the user wanted there. */
export function chooseSubtitleRow(id: string): boolean {
  if (id === TIMING) setTextOffset(player, 0);
  else if (id === BACK) closeOnlinePage();
  else if (id === ONLINE || id === RETRY) openOnlinePage();
  else if (useOsd.getState().menu?.isOnline) void showResult(Number(id));
  else {
    chooseText(player, id === OFF ? null : Number(id));
    return true;
  }
  return false;
}

/** Left and Right: the timing, and the way between the two pages. False when the row has no use for them. */
export function turnSubtitleRow(by: -1 | 1): boolean {
  const { menu } = useOsd.getState();
  if (menu?.kind !== 'subtitle') return false;
  if (menu.row === TIMING) {
    if (!isSubtitleBusy(player.subtitles)) setTextOffset(player, steppedOffset(playing().textOffsetMs, by));
    return true;
  }
  if (by === 1 && menu.row === ONLINE) openOnlinePage();
  return by === -1 && closeOnlinePage();
}

/** False when it isn't open. */
export function closeOnlinePage(): boolean {
  const { menu } = useOsd.getState();
  if (!menu?.isOnline) return false;
  useOsd.setState({ menu: { ...menu, isOnline: false, row: ONLINE } });
  return true;
}

function openOnlinePage() {
  const { menu } = useOsd.getState();
  const { chosen, results } = player.subtitles.getState();
  if (!menu) return;
  const isListed = results.some(({ fileId }) => fileId === chosen?.fileId);
  useOsd.setState({ menu: { ...menu, isOnline: true, row: isListed ? `${chosen?.fileId}` : BACK } });
  if (results.length === 0) void searchSubtitles(player.subtitles);
}

async function showResult(fileId: number) {
  const result = player.subtitles.getState().results.find((other) => other.fileId === fileId);
  if (!result || !(await showSubtitle(player, result))) return;
  if (useOsd.getState().menu?.kind === 'subtitle') closeMenu();
}
