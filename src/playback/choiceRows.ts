/*
 * Builds the rows of a choice list, either from subtitles found online or from the tracks of the
 * stream itself. Both kinds get a string id, and are marked active by comparing their own number
 * with what is chosen now. Parts of a text that don't apply come out empty and are filtered away
 * before the rest is joined.
 */
import type { TFunction } from 'i18next';
import type { SubtitleResultDto } from '@/api/contracts/integrations';
import { numberText, ratingText } from '@/data/numberText';
import type { MediaTrack } from '@/native/video/types';
import type { OnlineSubtitles } from './onlineSubtitles';
import type { Tracks } from './playerState';
import { channelsLabel, languageName, trackLabel } from './trackLabels';

/** What can be chosen of a stream, in a menu or a sheet. */
export type ChoiceRow = {
  id: string;
  label: string;
  isActive: boolean;
  detail?: string;
  /** It was chosen, and is on its way. */
  isPending?: boolean;
};

export const rateText = (rate: number, t: TFunction) =>
  rate === 1 ? t('player.speedNormal') : `${numberText(rate, t)}×`;

export const languageOf = ({ language }: SubtitleResultDto) =>
  languageName(language) ?? language.toUpperCase();

export function resultRow(
  result: SubtitleResultDto,
  { chosen, loadingId }: OnlineSubtitles,
  t: TFunction,
): ChoiceRow {
  const { fileId, hearingImpaired, release, fileName, downloadCount, rating } = result;
  const name = languageOf(result);
  // Only null leaves the rating out, so a rating of 0 still shows.
  const details = [
    release ?? fileName,
    t('player.subtitleDownloads', { count: downloadCount }),
    rating !== null && `★ ${ratingText(rating, t)}`,
  ];
  return {
    id: `${fileId}`,
    label: hearingImpaired ? `${name} · ${t('player.hearingImpaired')}` : name,
    detail: details.filter(Boolean).join(' · '),
    isActive: fileId === chosen?.fileId,
    isPending: fileId === loadingId,
  };
}

/**
 * The id comes from the track's own index, which `selected` also refers to. The place in the list
 * only numbers a track without a name.
 */
export const trackRows = ({ tracks, selected }: Tracks, t: TFunction): ChoiceRow[] =>
  tracks.map((track, i) => ({
    id: `${track.index}`,
    label: [nameOf(track, i, t), track.isForDisabled && t('player.accessible'), layoutOf(track, t)]
      .filter(Boolean)
      .join(' · '),
    isActive: track.index === selected,
  }));

/** How broadcasters mark the sound that a film was made with, in whatever language. */
const ORIGINAL = 'qaa';

/**
 * A title wins over the mark for original sound. The fallback counts from 1, so the first track
 * gets n = 1.
 */
const nameOf = (track: MediaTrack, index: number, t: TFunction) =>
  track.language === ORIGINAL && !track.title
    ? t('settings.langOriginal')
    : trackLabel(track, t('player.trackN', { n: index + 1 }));

const layoutOf = ({ title, channels }: MediaTrack, t: TFunction) =>
  title ? null : channelsLabel(channels, t);
