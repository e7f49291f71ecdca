/*
 * Draws the subtitles of the player's engine in the user's own style, made smaller for a small
 * picture.
 */
import type { DimensionValue } from 'react-native';
import { usePreferencesQuery } from '@/data/preferences';
import { Captions } from '@/native/video/Captions';
import { fonts } from '@/phone/ui/theme';
import { captionStyle } from '@/playback/captionStyle';
import { usePlayer } from '@/playback/usePlaying';

/** From this width on, the picture has room for texts of their full size. */
const FULL_SIZE_PX = 640;

type PlayerCaptionsProps = { pictureWidth: number; bottom?: DimensionValue };

export function PlayerCaptions({ pictureWidth, bottom }: PlayerCaptionsProps) {
  const { engine } = usePlayer();
  const style = usePreferencesQuery().data?.subtitleStyle;
  // Shrinks with the picture but never grows: a width of 320 gives 0.5, and 800 would give 1.25
  // but is held at 1.
  const scale = Math.min(1, pictureWidth / FULL_SIZE_PX);
  return (
    <Captions
      engine={engine}
      textStyle={{ fontFamily: fonts.body, ...captionStyle(style, scale) }}
      bottom={bottom}
    />
  );
}
