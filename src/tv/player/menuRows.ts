/*
 * Turns the open menu, the player's state and the online subtitles into rows to draw and choose
 * from. Nothing is kept between calls: the rows are built anew each time, and their ids are what a
 * choice is later recognised by. Subtitles have two lists, the stream's own and the online one,
 * which both begin with the timing row when there is something to time.
 */
import type { TFunction } from 'i18next';
import { type ChoiceRow, rateText, resultRow, trackRows } from '@/playback/choiceRows';
import type { OnlineSubtitles } from '@/playback/onlineSubtitles';
import type { PlayerState } from '@/playback/playerState';
import type { OpenMenu } from './osdStore';

const RATES = [0.75, 1, 1.25, 1.5, 2];

/** What can be selected in the open menu, from top to bottom. */
export function menuRows(
  menu: OpenMenu,
  state: PlayerState,
  online: OnlineSubtitles,
  t: TFunction,
): ChoiceRow[] {
  const { audio, picture, rate } = state;
  switch (menu.kind) {
    case 'audio':
      return trackRows(audio, t);
    case 'subtitle':
      return menu.isOnline ? onlineRows(state, online, t) : subtitleRows(state, online, t);
    case 'quality': {
      const heights = picture?.heights ?? [];
      // Without heights one active row stands in, so the menu still has a first row to open at.
      if (heights.length === 0) return [{ id: 'auto', label: t('player.auto'), isActive: true }];
      return heights.map((height) => ({
        id: `${height}`,
        label: `${height}p`,
        isActive: height === picture?.height,
      }));
    }
    case 'speed':
      // A rate outside RATES leaves no row active; the menu then opens at the first, 0.75.
      return RATES.map((value) => ({ id: `${value}`, label: rateText(value, t), isActive: value === rate }));
  }
}

/** The rows of the subtitles that are no subtitle. */
export const TIMING = 'timing';
export const BACK = 'back';
export const ONLINE = 'online';
export const RETRY = 'retry';
export const OFF = 'off';

/** There is something to time. */
export const hasTiming = ({ text }: PlayerState, { chosen }: OnlineSubtitles) =>
  text.selected !== null || chosen !== null;

const timingRows = (state: PlayerState, online: OnlineSubtitles, t: TFunction) =>
  hasTiming(state, online) ? [{ id: TIMING, label: t('player.subtitleSync'), isActive: false }] : [];

function subtitleRows(state: PlayerState, online: OnlineSubtitles, t: TFunction): ChoiceRow[] {
  const { text } = state;
  const isFromOutside = online.chosen !== null;
  // With an online subtitle chosen and text.selected null, the online row is the active one, not
  // this.
  const off = { id: OFF, label: t('player.off'), isActive: !isFromOutside && text.selected === null };
  const more = { id: ONLINE, label: t('settings.onlineSubtitles'), isActive: isFromOutside };
  return [...timingRows(state, online, t), off, ...trackRows(text, t), ...(online.isOffered ? [more] : [])];
}

function onlineRows(state: PlayerState, online: OnlineSubtitles, t: TFunction): ChoiceRow[] {
  const { results, isSearching } = online;
  // Retry needs an empty result and no running search. During a search without results only the
  // way back remains, after the timing row if there is one.
  const canRetry = results.length === 0 && !isSearching;
  return [
    ...timingRows(state, online, t),
    { id: BACK, label: t('m.player.subsEmbedded'), isActive: false },
    ...results.map((result) => resultRow(result, online, t)),
    ...(canRetry ? [{ id: RETRY, label: t('common.retry'), isActive: false }] : []),
  ];
}
