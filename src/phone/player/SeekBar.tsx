/*
 * Shows how far the film has come and lets a finger pick another place. While the finger is down,
 * its place goes into the shared scrubSec, which the bar prefers to the played position; the
 * player is asked to seek only on release.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { DragArea, type Finger } from '@/native/touch/DragArea';
import { colors, mradius, TOUCH } from '@/phone/ui/theme';
import { seekTo } from '@/playback/controls';
import { usePlayer, useProgress } from '@/playback/usePlaying';
import { scrub, touchControls, usePageState } from './pageState';

/**
 * The area leaves half a knob free on each side and the knob is drawn back by half its width, so
 * at 0% and 100% its centre lies exactly on the track's ends.
 */
const KNOB = 16;

/** Follows the finger, and jumps once: when that lets go. */
export function SeekBar() {
  const player = usePlayer();
  const scrubSec = usePageState((state) => state.scrubSec);
  // Scrubbing to 1800 s of 7200 s gives 0.25. The cap at 1 holds a position beyond the stated
  // length on the track, and an unknown length gives 0.
  const share = useProgress(({ positionSec, durationSec }) =>
    durationSec > 0 ? Math.min(1, (scrubSec ?? positionSec) / durationSec) : 0,
  );
  // scrubSec lives in the page state and would outlast a bar that is unmounted in the middle of a
  // drag.
  useEffect(() => () => scrub(null), []);
  /** Null while nobody knows how long the film is. */
  const secAt = ({ x, width }: Finger) => {
    // Read when the finger moves, so a length that became known since the last render counts. At x
    // 150 of 300 in a film of 7200 s this gives 3600; a finger beyond either end is held to 0 or
    // the full length.
    const { durationSec } = player.progress.getState();
    return durationSec > 0 ? Math.min(Math.max(0, x / width), 1) * durationSec : null;
  };
  const follow = (finger: Finger) => scrub(secAt(finger));
  const left = `${share * 100}%` as const;
  return (
    <DragArea
      testID="seek-bar"
      onTouch={follow}
      onDrag={follow}
      onLetGo={(finger) => {
        // Dropped in every case, also when the length is unknown and no seek follows, so the bar
        // goes back to the played position.
        scrub(null);
        touchControls();
        const sec = secAt(finger);
        if (sec !== null) seekTo(player, sec);
      }}
      onLost={() => scrub(null)}
      style={styles.area}
    >
      <View style={styles.track}>
        <View style={[styles.fill, { width: left }]} />
      </View>
      <View style={[styles.knob, { left }]} />
    </DragArea>
  );
}

const styles = StyleSheet.create({
  area: { flex: 1, height: TOUCH, justifyContent: 'center', marginHorizontal: KNOB / 2 },
  track: {
    height: 4,
    borderRadius: mradius.pill,
    backgroundColor: 'rgba(255,255,255,0.25)',
    overflow: 'hidden',
  },
  fill: { height: '100%', backgroundColor: colors.accent },
  knob: {
    position: 'absolute',
    width: KNOB,
    height: KNOB,
    marginLeft: -KNOB / 2,
    borderRadius: KNOB,
    backgroundColor: colors.accent,
  },
});
