import type { TFunction } from 'i18next';
import { i18n } from '@/i18n/i18n';
import type { MediaTrack } from '@/native/video/types';
import { channelsLabel, trackLabel } from '@/playback/trackLabels';
import { focusButtons, showInfo } from './osdState';
import { engine, type MenuKind, type PlayerState, showToast, timers, usePlayer } from './playerStore';
import { dropScrub } from './seeking';
import { chooseAudio, chooseText } from './streamEvents';

const RATES = [0.75, 1, 1.25, 1.5, 2];
const FITS = ['contain', 'cover', 'stretch'] as const;
const OFFSET_STEP_MS = 100;
const MAX_OFFSET_MS = 60_000;

export const FIT_LABELS = {
  contain: 'player.zoomContain',
  cover: 'player.zoomCover',
  stretch: 'player.zoomStretch',
};

export type MenuRow = { id: string; label: string; isActive: boolean };

/** The subtitles' timing; it comes before the tracks while there is something to time. */
const TIMING = 'timing';

export function menuRows(kind: MenuKind, state: PlayerState, t: TFunction): MenuRow[] {
  const { audio, text, picture, rate, textOffsetMs } = state;
  switch (kind) {
    case 'audio':
      return audio.tracks.map((track, i) => trackRow(track, i, audio.selected, t));
    case 'subtitle':
      return [
        ...(text.selected === null
          ? []
          : [{ id: TIMING, label: offsetText(textOffsetMs, t), isActive: false }]),
        { id: 'off', label: t('player.off'), isActive: text.selected === null },
        ...text.tracks.map((track, i) => trackRow(track, i, text.selected, t)),
      ];
    case 'quality': {
      const heights = picture?.heights ?? [];
      if (heights.length === 0) return [{ id: 'auto', label: t('player.auto'), isActive: true }];
      return heights.map((height) => ({
        id: `${height}`,
        label: `${height}p`,
        isActive: height === picture?.height,
      }));
    }
    case 'speed':
      return RATES.map((value) => ({ id: `${value}`, label: rateText(value, t), isActive: value === rate }));
  }
}

const trackRow = (track: MediaTrack, i: number, selected: number | null, t: TFunction): MenuRow => {
  const layout = track.title ? null : channelsLabel(track.channels, t);
  const label = [trackLabel(track, t('player.trackN', { n: i + 1 })), layout].filter(Boolean).join(' · ');
  return { id: `${track.index}`, label, isActive: track.index === selected };
};

export const rateText = (rate: number, t: TFunction) => (rate === 1 ? t('player.speedNormal') : `${rate}×`);

const offsetText = (ms: number, t: TFunction) =>
  t('player.subtitleOffset', { value: `${ms < 0 ? '−' : '+'}${(Math.abs(ms) / 1000).toFixed(1)}` });

/** Opens at what is in force. */
export function openMenu(kind: MenuKind) {
  const state = usePlayer.getState();
  if (kind === 'audio' && state.audio.tracks.length === 0) return showToast('player.noAudioTracks');
  const returnTo = state.request?.type === 'vod' && state.zone !== 'video' ? 'buttons' : 'video';
  const row = menuRows(kind, state, i18n.t).findIndex(({ isActive }) => isActive);
  timers.osd.stop();
  dropScrub();
  usePlayer.setState({ menu: { kind, row: Math.max(0, row), returnTo }, zone: 'menu' });
}

export function closeMenu() {
  const { menu } = usePlayer.getState();
  usePlayer.setState({ menu: null, zone: 'video' });
  if (menu?.returnTo === 'buttons') focusButtons();
  else showInfo();
}

export function stepMenu(by: -1 | 1) {
  const state = usePlayer.getState();
  const { menu } = state;
  if (!menu) return;
  const last = menuRows(menu.kind, state, i18n.t).length - 1;
  usePlayer.setState({ menu: { ...menu, row: Math.min(Math.max(0, menu.row + by), last) } });
}

const REPEAT_MS = 110;

export function repeatMenuStep(by: -1 | 1) {
  if (!usePlayer.getState().menu) return;
  stepMenu(by);
  timers.menuRepeat.start(REPEAT_MS, () => repeatMenuStep(by));
}

/** OK on the selected row. */
export function chooseMenuRow() {
  const state = usePlayer.getState();
  const { menu } = state;
  const id = menu && menuRows(menu.kind, state, i18n.t)[menu.row]?.id;
  if (!id) return;
  if (id === TIMING) return setTextOffset(0);
  if (menu.kind === 'audio') chooseAudio(Number(id));
  if (menu.kind === 'subtitle') chooseText(id === 'off' ? null : Number(id));
  if (menu.kind === 'quality') showToast('player.qualityAuto');
  if (menu.kind === 'speed') {
    engine.setRate(Number(id));
    usePlayer.setState({ rate: Number(id) });
  }
  closeMenu();
}

/** Left and Right on the timing row. False on any other. */
export function stepTextOffset(by: -1 | 1): boolean {
  const state = usePlayer.getState();
  const { menu, textOffsetMs } = state;
  if (menu?.kind !== 'subtitle' || menuRows('subtitle', state, i18n.t)[menu.row]?.id !== TIMING) return false;
  setTextOffset(textOffsetMs + by * OFFSET_STEP_MS);
  return true;
}

export function cycleFit() {
  const fit = FITS[(FITS.indexOf(usePlayer.getState().fit) + 1) % FITS.length]!;
  engine.setFit(fit);
  usePlayer.setState({ fit });
  showToast(FIT_LABELS[fit]);
}

function setTextOffset(ms: number) {
  const textOffsetMs = Math.min(Math.max(-MAX_OFFSET_MS, ms), MAX_OFFSET_MS);
  engine.setTextOffset(textOffsetMs);
  usePlayer.setState({ textOffsetMs });
}
