import { useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import type { ChannelDto } from '@/api/contracts/catalog';
import { useCoarseNow } from '@/app/clocks';
import { dayText } from '@/data/clockText';
import { dayBounds, dayOffsetsFor } from './days';

/** The days that a channel's guide offers, by their names. Each id is its offset from today. */
export function useDayChoices(channel: ChannelDto) {
  const { t, i18n } = useTranslation();
  const today = dayBounds(0, useCoarseNow()).startMs;
  return useMemo(
    () =>
      dayOffsetsFor(channel).map((offset) => ({
        id: `${offset}`,
        label: dayText(dayBounds(offset, today).startMs, today, i18n.language, t),
      })),
    [channel, today, i18n.language, t],
  );
}
