import type { TFunction } from 'i18next';
import type { SubtitleResultDto } from '@/api/contracts/integrations';
import type { MediaTrack } from '@/native/video/types';
import type { OnlineSubtitles } from '@/playback/onlineSubtitles';
import { channelsLabel, languageName, trackLabel } from '@/playback/trackLabels';
import type { OpenMenu, PlayerState, Tracks } from './playerStore';

export type MenuRow = {
  id: string;
  label: string;
  isActive: boolean;
  detail?: string;
  /** It was chosen, and is on its way. */
  isPending?: boolean;
};

const RATES = [0.75, 1, 1.25, 1.5, 2];

export const rateText = (rate: number, t: TFunction) => (rate === 1 ? t('player.speedNormal') : `${rate}×`);

/** What can be selected in the open menu, from top to bottom. */
export function menuRows(
  menu: OpenMenu,
  state: PlayerState,
  online: OnlineSubtitles,
  t: TFunction,
): MenuRow[] {
  const { audio, picture, rate } = state;
  switch (menu.kind) {
    case 'audio':
      return trackRows(audio, t);
    case 'subtitle':
      return menu.isOnline ? onlineRows(state, online, t) : subtitleRows(state, online, t);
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

function subtitleRows(state: PlayerState, online: OnlineSubtitles, t: TFunction): MenuRow[] {
  const { text } = state;
  const isFromOutside = online.chosen !== null;
  const off = { id: OFF, label: t('player.off'), isActive: !isFromOutside && text.selected === null };
  const more = { id: ONLINE, label: t('settings.onlineSubtitles'), isActive: isFromOutside };
  return [...timingRows(state, online, t), off, ...trackRows(text, t), ...(online.isOffered ? [more] : [])];
}

function onlineRows(state: PlayerState, online: OnlineSubtitles, t: TFunction): MenuRow[] {
  const { results, isSearching } = online;
  const canRetry = results.length === 0 && !isSearching;
  return [
    ...timingRows(state, online, t),
    { id: BACK, label: t('matchday.broadcast'), isActive: false },
    ...results.map((result) => resultRow(result, online, t)),
    ...(canRetry ? [{ id: RETRY, label: t('common.retry'), isActive: false }] : []),
  ];
}

export const languageOf = ({ language }: SubtitleResultDto) =>
  languageName(language) ?? language.toUpperCase();

function resultRow(result: SubtitleResultDto, { chosen, loadingId }: OnlineSubtitles, t: TFunction): MenuRow {
  const { fileId, hearingImpaired, release, fileName, downloadCount, rating } = result;
  const name = languageOf(result);
  const details = [
    release ?? fileName,
    t('player.subtitleDownloads', { n: downloadCount }),
    rating !== null && `★ ${rating.toFixed(1)}`,
  ];
  return {
    id: `${fileId}`,
    label: hearingImpaired ? `${name} · ${t('player.hearingImpaired')}` : name,
    detail: details.filter(Boolean).join(' · '),
    isActive: fileId === chosen?.fileId,
    isPending: fileId === loadingId,
  };
}

const trackRows = ({ tracks, selected }: Tracks, t: TFunction): MenuRow[] =>
  tracks.map((track, i) => ({
    id: `${track.index}`,
    label: [nameOf(track, i, t), track.isForDisabled && t('player.accessible'), layoutOf(track, t)]
      .filter(Boolean)
      .join(' · '),
    isActive: track.index === selected,
  }));

/** How broadcasters mark the sound that a film was made with, in whatever language. */
const ORIGINAL = 'qaa';

const nameOf = (track: MediaTrack, index: number, t: TFunction) =>
  track.language === ORIGINAL && !track.title
    ? t('settings.langOriginal')
    : trackLabel(track, t('player.trackN', { n: index + 1 }));

const layoutOf = ({ title, channels }: MediaTrack, t: TFunction) =>
  title ? null : channelsLabel(channels, t);
