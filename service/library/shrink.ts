import sharp from 'sharp';

export type Picture = { bytes: Uint8Array; width: number };

/** A picture no larger than it is shown. */
export const shrink = ({ bytes, width }: Picture): Promise<Buffer> =>
  sharp(bytes, { limitInputPixels: 50_000_000, density: 144 })
    .resize({ width, withoutEnlargement: true })
    .webp({ quality: 82 })
    .toBuffer();

/** Few pixels in few bytes, and all of them come once. Others can take seconds, whatever their size on the way. */
export async function isQuickPhoto(bytes: Uint8Array): Promise<boolean> {
  if (bytes.length > 1_000_000) return false;
  const { width, height, isProgressive } = await sharp(bytes).metadata();
  return width * height <= 1_000_000 && !isProgressive;
}
