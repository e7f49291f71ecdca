import type { Picture } from '@/native/video/types';
import type { PlayerState } from './playerState';
import { channelsLabel } from './trackLabels';

/** What people call a picture of this size, or its size. */
export function resolutionLabel({ width, height }: Pick<Picture, 'width' | 'height'>): string | null {
  const [w, h] = [width ?? 0, height ?? 0];
  if (w >= 3200 || h >= 1800) return '4K';
  if (w >= 1800 || h >= 1000) return 'FHD';
  if (w >= 1200 || (w === 0 && h >= 700)) return 'HD';
  if (h === 0) return null;
  return w === 0 ? `${h}p` : `${w}×${h}`;
}

/** Picture, frame rate and sound of the stream, as far as they are known. */
export function techBadges(
  { picture, audio }: Pick<PlayerState, 'picture' | 'audio'>,
  t: (key: string) => string,
): string[] {
  const sound = audio.tracks.find(({ index }) => index === audio.selected);
  const badges = [
    picture && resolutionLabel(picture),
    picture?.frameRate && `${Math.round(picture.frameRate)} FPS`,
    channelsLabel(sound?.channels, t),
  ];
  return badges.flatMap((badge) => badge || []);
}
