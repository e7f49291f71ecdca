/*
 * Opens the player's menus, moves the selection and carries out the choice. The open menu lives in
 * the useOsd store and remembers its row by id, not by index: each step builds the rows again from
 * the current state and looks the id up. A choice closes the menu, unless chooseSubtitleRow
 * returns false for a subtitle row.
 */
import { i18n } from '@/i18n/i18n';
import { setFit, setRate } from '@/playback/controls';
import { checkSubtitleAccount } from '@/playback/onlineSubtitles';
import { isFilmLike } from '@/playback/playerState';
import { chooseAudio } from '@/playback/tracks';
import { menuRows, OFF } from './menuRows';
import { closeMenu } from './osdState';
import { type MenuKind, type OpenMenu, player, playing, showToast, timers, useOsd } from './osdStore';
import { dropScrub } from './scrubbing';
import { chooseSubtitleRow } from './subtitleMenu';

const FITS = ['contain', 'cover', 'stretch'] as const;

export const FIT_LABELS = {
  contain: 'player.zoomContain',
  cover: 'player.zoomCover',
  stretch: 'player.zoomStretch',
};

/** Opens at what is in force. */
export function openMenu(kind: MenuKind) {
  const state = useOsd.getState();
  if (kind === 'audio' && playing().audio.tracks.length === 0) return showToast('player.noAudioTracks');
  if (kind === 'subtitle') void checkSubtitleAccount(player.subtitles);
  const isOnControls = isFilmLike(playing()) && state.zone !== 'video';
  const returnTo = state.zone === 'panel' ? 'panel' : isOnControls ? 'buttons' : 'video';
  // OFF only fills the field until the rows are built; the active row, or else the first, then
  // takes its place.
  const menu: OpenMenu = { kind, row: OFF, isOnline: false, returnTo };
  const rows = rowsOf(menu);
  const { id } = rows.find(({ isActive }) => isActive) ?? rows[0]!;
  timers.osd.stop();
  dropScrub();
  // A colour key can open it from anywhere; closed, it leaves the user on its own button.
  useOsd.setState({ menu: { ...menu, row: id }, zone: 'menu', ...(isOnControls && { button: kind }) });
}

export function stepMenu(by: -1 | 1) {
  const { menu } = useOsd.getState();
  if (!menu) return;
  const rows = rowsOf(menu);
  // Past either end there is no row, so the selection stays. A row that has gone gives -1: a step
  // down then lands on index 0, a step up changes nothing.
  const at = rows.findIndex(({ id }) => id === menu.row);
  const row = rows[at + by]?.id ?? menu.row;
  useOsd.setState({ menu: { ...menu, row } });
}

const rowsOf = (menu: OpenMenu) => menuRows(menu, playing(), player.subtitles.getState(), i18n.t);

const REPEAT_MS = 110;

export function repeatMenuStep(by: -1 | 1) {
  // Ends the repeat once the menu is closed; otherwise each run starts the timer for the next.
  if (!useOsd.getState().menu) return;
  stepMenu(by);
  timers.menuRepeat.start(REPEAT_MS, () => repeatMenuStep(by));
}

/** OK on the selected row. */
export function chooseMenuRow() {
  const { menu } = useOsd.getState();
  if (!menu) return;
  if (menu.kind === 'subtitle' && !chooseSubtitleRow(menu.row)) return;
  if (menu.kind === 'audio') chooseAudio(player, Number(menu.row));
  if (menu.kind === 'quality') showToast('player.qualityAuto');
  if (menu.kind === 'speed') setRate(player, Number(menu.row));
  closeMenu();
}

export function cycleFit() {
  // From 'stretch', (2 + 1) % 3 is 0 and leads back to 'contain'.
  const fit = FITS[(FITS.indexOf(playing().fit) + 1) % FITS.length]!;
  setFit(player, fit);
  showToast(FIT_LABELS[fit]);
}
