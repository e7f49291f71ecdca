/*
 * Turns trailers into landscape cards of a rail and hands the chosen trailer back to its caller. A
 * selection comes back as an index into the cards, so they must stay one to one with the trailers
 * and in the same order.
 */
import { useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { type Trailer, trailerThumb } from '@/data/titles/trailers';
import { MediaRail, type MediaRailCard } from '@/tv/ui/MediaRail';
import { tvMetrics } from '@/tv/ui/theme';

type TrailersRailProps = {
  trailers: readonly Trailer[];
  /** Names the only one, if it has no name. */
  fallbackTitle: string;
  onOpen: (trailer: Trailer) => void;
};

export function TrailersRail({ trailers, fallbackTitle, onOpen }: TrailersRailProps) {
  const { t } = useTranslation();
  // Positions serve as ids, so a trailer listed twice still gets two. Of three without a name, the
  // second ends in "2".
  const cards = useMemo(
    () =>
      trailers.map(
        ({ key, name }, i): MediaRailCard => ({
          id: `${i}`,
          shape: 'landscape',
          title: name ?? (trailers.length > 1 ? `${t('tv.detail.trailer')} ${i + 1}` : fallbackTitle),
          overlayLeft: t('tv.detail.trailer'),
          imageUrl: trailerThumb(key),
        }),
      ),
    [trailers, fallbackTitle, t],
  );
  return (
    <MediaRail
      title={t(trailers.length > 1 ? 'tv.detail.trailers' : 'tv.detail.trailer')}
      items={cards}
      inset={tvMetrics.overscanX}
      onItemSelect={({ index }) => onOpen(trailers[index]!)}
      testID="trailers"
    />
  );
}
