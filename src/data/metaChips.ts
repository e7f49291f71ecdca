/*
 * Builds the row of small labels for a title, in a fixed order: rating, year, quality, genres.
 */
import type { TFunction } from 'i18next';
import { type QualityProbe, qualityBadgeFor } from '@/api/contracts/quality';
import { ratingText } from './numberText';

export type MetaChip = { label: string; tone?: 'gold' | 'live'; star?: boolean };

type TitleFacts = {
  rating?: number | null;
  year?: number | null;
  quality?: QualityProbe;
  genres?: readonly string[] | null;
  maxGenres?: number;
};

export function buildMetaChips(
  t: TFunction,
  { rating, year, quality, genres, maxGenres = 2 }: TitleFacts,
): MetaChip[] {
  const badge = quality && qualityBadgeFor(quality);
  // A fact that is missing or 0 adds no chip. Rating 8 reads 8.0 with the language's decimal sign,
  // and genres beyond `maxGenres` are cut off.
  return [
    ...(rating && rating > 0 ? [{ label: ratingText(rating, t), tone: 'gold' as const, star: true }] : []),
    ...(year ? [{ label: `${year}` }] : []),
    ...(badge ? [{ label: badge, tone: 'gold' as const }] : []),
    ...(genres ?? []).slice(0, maxGenres).map((label) => ({ label })),
  ];
}
