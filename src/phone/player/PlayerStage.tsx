/*
 * Stacks the video, the gestures, the controls, the captions and the level sign in one box, each
 * over the one before. Upright, the box is a 16:9 band as wide as the window; wide, it covers the
 * whole page. Only the style differs between the two, so turning the phone doesn't mount the
 * VideoView anew.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { VideoView } from '@/native/video/VideoView';
import { usePlayer, usePlaying } from '@/playback/usePlaying';
import { PlayerCaptions } from './PlayerCaptions';
import { LevelSign, PlayerGestures } from './PlayerGestures';
import { PlayerOverlay } from './PlayerOverlay';
import { usePageState } from './pageState';
import { OpenPanel } from './panels/OpenPanel';

/** The picture and all that lies over it: a band across the page, or all of it. It stays the same element. */
export function PlayerStage({ isWide }: { isWide: boolean }) {
  // Gives the band its height, 360 wide making 360 * 9 / 16 = 202.5, and tells the captions how
  // wide the picture is.
  const { width } = useWindowDimensions();
  const { engine } = usePlayer();
  // While a problem is shown, drags over the picture change no levels.
  const hasProblem = usePlaying((state) => state.problem !== null);
  // The captions move up to 20% only for the full controls. The unlock key sits in an upper corner
  // and needs no room below.
  const showsControls = usePageState((state) => state.showsControls && !state.isLocked);
  const isLocked = usePageState((state) => state.isLocked);
  return (
    <View testID="stage" style={[styles.stage, isWide ? styles.whole : { height: (width * 9) / 16 }]}>
      <VideoView engine={engine} />
      <PlayerGestures changesLevels={isWide && !isLocked && !hasProblem} />
      <PlayerOverlay isWide={isWide} />
      <PlayerCaptions pictureWidth={width} bottom={showsControls ? '20%' : undefined} />
      <LevelSign />
      {isWide && <OpenPanel />}
    </View>
  );
}

const styles = StyleSheet.create({
  stage: { backgroundColor: '#000', overflow: 'hidden' },
  whole: { ...StyleSheet.absoluteFill, zIndex: 30 },
});
