/** From the lowest to the highest. */
const QUALITY_ORDER = ['SD', 'HD', 'FHD', '4K', '8K'];

/** The tag's place on the ladder; -1 for none and for tags that don't stand on it. */
export const qualityRank = (tag: string | null | undefined): number =>
  tag ? QUALITY_ORDER.indexOf(tag.toUpperCase()) : -1;
