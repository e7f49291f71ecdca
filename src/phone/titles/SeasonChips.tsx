/*
 * Turns season numbers into chips and a chosen chip back into a number. Chips are keyed by text,
 * so season 2 becomes "2" on the way in and `Number` restores it for `onChoose`.
 */
import { useTranslation } from 'react-i18next';
import type { TraktLook } from '@/data/links/traktLook';
import { Chips } from '@/phone/ui/Chips';
import { colors } from '@/phone/ui/theme';
import { WatchedMark } from './WatchedMark';

type SeasonChipsProps = {
  seasons: readonly number[];
  season: number;
  /**
   * Asked for each season at every render, so it should be cheap. The mark on the selected chip
   * takes the background colour instead of the accent.
   */
  isComplete: (season: number) => boolean;
  look: TraktLook;
  onChoose: (season: number) => void;
};

/** The choice of a season, with a mark on those that were watched to the end. */
export function SeasonChips({ seasons, season, isComplete, look, onChoose }: SeasonChipsProps) {
  const { t } = useTranslation();
  return (
    <Chips
      items={seasons.map((number) => ({
        key: `${number}`,
        label: t('m.series.season', { n: number }),
        statusIcon: isComplete(number) && (
          <WatchedMark look={look} size={16} color={number === season ? colors.bg : colors.accent} />
        ),
      }))}
      selectedKey={`${season}`}
      onSelect={(key) => onChoose(Number(key))}
    />
  );
}
