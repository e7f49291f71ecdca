import { i18n } from '@/i18n/i18n';
import { checkSubtitleAccount, useOnlineSubtitles } from '@/playback/onlineSubtitles';
import { menuRows, OFF } from './menuRows';
import { closeMenu } from './osdState';
import {
  engine,
  isFilmLike,
  type MenuKind,
  type OpenMenu,
  showToast,
  timers,
  usePlayer,
} from './playerStore';
import { dropScrub } from './seeking';
import { chooseAudio } from './streamEvents';
import { chooseSubtitleRow } from './subtitleMenu';

const FITS = ['contain', 'cover', 'stretch'] as const;

export const FIT_LABELS = {
  contain: 'player.zoomContain',
  cover: 'player.zoomCover',
  stretch: 'player.zoomStretch',
};

/** Opens at what is in force. */
export function openMenu(kind: MenuKind) {
  const state = usePlayer.getState();
  if (kind === 'audio' && state.audio.tracks.length === 0) return showToast('player.noAudioTracks');
  if (kind === 'subtitle') void checkSubtitleAccount();
  const isOnControls = isFilmLike(state) && state.zone !== 'video';
  const returnTo = state.zone === 'panel' ? 'panel' : isOnControls ? 'buttons' : 'video';
  const menu: OpenMenu = { kind, row: OFF, isOnline: false, returnTo };
  const rows = rowsOf(menu);
  const { id } = rows.find(({ isActive }) => isActive) ?? rows[0]!;
  timers.osd.stop();
  dropScrub();
  // A colour key can open it from anywhere; closed, it leaves the user on its own button.
  usePlayer.setState({ menu: { ...menu, row: id }, zone: 'menu', ...(isOnControls && { button: kind }) });
}

export function stepMenu(by: -1 | 1) {
  const { menu } = usePlayer.getState();
  if (!menu) return;
  const rows = rowsOf(menu);
  const at = rows.findIndex(({ id }) => id === menu.row);
  const row = rows[at + by]?.id ?? menu.row;
  usePlayer.setState({ menu: { ...menu, row } });
}

const rowsOf = (menu: OpenMenu) =>
  menuRows(menu, usePlayer.getState(), useOnlineSubtitles.getState(), i18n.t);

const REPEAT_MS = 110;

export function repeatMenuStep(by: -1 | 1) {
  if (!usePlayer.getState().menu) return;
  stepMenu(by);
  timers.menuRepeat.start(REPEAT_MS, () => repeatMenuStep(by));
}

/** OK on the selected row. */
export function chooseMenuRow() {
  const { menu } = usePlayer.getState();
  if (!menu) return;
  if (menu.kind === 'subtitle' && !chooseSubtitleRow(menu.row)) return;
  if (menu.kind === 'audio') chooseAudio(Number(menu.row));
  if (menu.kind === 'quality') showToast('player.qualityAuto');
  if (menu.kind === 'speed') {
    engine.setRate(Number(menu.row));
    usePlayer.setState({ rate: Number(menu.row) });
  }
  closeMenu();
}

export function cycleFit() {
  const fit = FITS[(FITS.indexOf(usePlayer.getState().fit) + 1) % FITS.length]!;
  engine.setFit(fit);
  usePlayer.setState({ fit });
  showToast(FIT_LABELS[fit]);
}
