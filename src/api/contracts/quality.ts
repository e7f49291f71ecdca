import type { SourceDto } from './titles';

/** From the lowest to the highest. */
const QUALITY_ORDER = ['SD', 'HD', 'FHD', '4K', '8K'];

/** The tag's place on the ladder; -1 for none and for tags that don't stand on it. */
export const qualityRank = (tag: string | null | undefined): number =>
  tag ? QUALITY_ORDER.indexOf(tag.toUpperCase()) : -1;

export type QualityProbe = {
  /** The service's own tag, when it has one. */
  quality?: string | null;
  tag?: string | null;
  containerExt?: string | null;
  name?: string | null;
};

/** The badge on cards and pages. Providers write the quality anywhere, so tags and names are searched. */
export function qualityBadgeFor({ tag, containerExt, name }: QualityProbe): '8K' | '4K' | null {
  const tags = `${tag ?? ''} ${containerExt ?? ''}`;
  if (EIGHT_K.test(tags) || EIGHT_K.test(name ?? '')) return '8K';
  return /4K|UHD|HDR|2160/i.test(tags) || FOUR_K_NAME.test(name ?? '') ? '4K' : null;
}

/** The place on the quality ladder, or -1 when nothing tells. */
export function qualityRankFor(probe: QualityProbe): number {
  const given = qualityRank(probe.quality);
  if (given >= 0) return given;
  const badge = qualityBadgeFor(probe);
  if (badge) return qualityRank(badge);
  const text = `${probe.tag ?? ''} ${probe.name ?? ''}`;
  return qualityRank(LOWER_QUALITIES.find(([, words]) => words.test(text))?.[0]);
}

type PlayableCopy = Partial<Pick<SourceDto, 'quality' | 'label' | 'containerExt' | 'itemName' | 'streamUrl'>>;

/** A copy with an address of its own first, then the best picture, then the first in the list. */
export function pickBestCopy<Copy extends PlayableCopy>(copies: readonly Copy[]): Copy | null {
  const score = ({ quality, label, containerExt, itemName, streamUrl }: Copy) =>
    qualityRankFor({ quality, tag: label, containerExt, name: itemName }) + (streamUrl ? 100 : 0);
  let best: Copy | null = null;
  for (const copy of copies) if (!best || score(copy) > score(best)) best = copy;
  return best;
}

const words = (...alternatives: string[]) => new RegExp(`(?:^|\\W)(?:${alternatives.join('|')})(?!\\w)`, 'i');

const EIGHT_K = words('8K', '4320p?');
const FOUR_K_NAME = words('4K', 'UHD', '2160p?', 'HDR10\\+', 'HDR10', 'HDR\\+', 'HDR');
const LOWER_QUALITIES = [
  ['FHD', words('FHD', '1080p?')],
  ['HD', words('HD', '720p?')],
  ['SD', words('SD', '576p?', '480p?', '360p?')],
] as const;
