import sharp from 'sharp';

export type Picture = { bytes: Uint8Array; width: number };

/** A picture no larger than it is shown. */
export const shrink = ({ bytes, width }: Picture): Promise<Buffer> =>
  sharp(bytes, { limitInputPixels: 50_000_000, density: 144 })
    .resize({ width, withoutEnlargement: true })
    .webp({ quality: 82 })
    .toBuffer();
