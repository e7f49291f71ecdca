/*
 * Draws the film's progress bar with the elapsed and total time below it. The position comes from
 * the playback progress, while a pending scrub target and the focus come from the OSD store. The
 * fill stays at the real position during a scrub; the marker, its time bubble and the left-hand
 * time follow the target.
 */
import { StyleSheet, Text, View } from 'react-native';
import { durationText } from '@/data/clockText';
import { useProgress } from '@/playback/usePlaying';
import { shadow } from '@/tv/ui/shadow';
import { theme, tvType } from '@/tv/ui/theme';
import { useOsd } from './osdStore';

/**
 * The knob is drawn only on the focused track, which is 6 high: a top of -3 and half of 12 put its
 * centre at 3, the middle of the track.
 */
const KNOB = 12;

/** How far the film is, and where the user wants to go. */
export function SeekBar() {
  const { positionSec, durationSec } = useProgress((progress) => progress);
  const scrubSec = useOsd((state) => state.scrubSec);
  const isFocused = useOsd(({ zone }) => zone === 'seek');
  // A percentage held within 0 to 100: 1800 of 7200 seconds gives 25. While the length is still 0
  // the answer is 0, which avoids a division that would yield NaN or Infinity.
  const shareOf = (sec: number) => (durationSec > 0 ? Math.min(1, Math.max(0, sec / durationSec)) * 100 : 0);
  // `??` keeps a target of 0 seconds, which `||` would take for no scrub. The bubble is held
  // between 7 and 93 so that it does not hang far over an end: at a mark of 2 the line stands at 2
  // % and the bubble at 7 %.
  const mark = shareOf(scrubSec ?? positionSec);
  return (
    <View>
      <View style={[styles.track, isFocused && styles.focusedTrack]}>
        <View style={[styles.fill, { width: `${shareOf(positionSec)}%` }]} />
        {isFocused && scrubSec === null && <View style={[styles.knob, { left: `${mark}%` }]} />}
        {scrubSec !== null && (
          <>
            <View style={[styles.mark, { left: `${mark}%` }]} />
            <View style={[styles.bubblePlace, { left: `${Math.min(93, Math.max(7, mark))}%` }]}>
              <Text style={styles.bubble}>{durationText(scrubSec)}</Text>
            </View>
          </>
        )}
      </View>
      <View style={styles.times}>
        <Text style={styles.time}>{durationText(scrubSec ?? positionSec)}</Text>
        <Text style={[styles.time, styles.length]}>{durationText(durationSec)}</Text>
      </View>
    </View>
  );
}

const { colors, fonts, radius } = theme;

const styles = StyleSheet.create({
  track: { height: 4, borderRadius: radius.pill, backgroundColor: 'rgba(255,255,255,0.25)' },
  focusedTrack: { height: 6, marginVertical: -1 },
  fill: { height: '100%', borderRadius: radius.pill, backgroundColor: colors.accent },
  knob: {
    position: 'absolute',
    top: -3,
    width: KNOB,
    height: KNOB,
    marginLeft: -KNOB / 2,
    borderRadius: KNOB,
    backgroundColor: colors.focusRing,
  },
  mark: {
    position: 'absolute',
    top: -5,
    bottom: -5,
    width: 2,
    marginLeft: -1,
    backgroundColor: colors.focusRing,
  },
  bubblePlace: { position: 'absolute', bottom: 16, width: 80, marginLeft: -40, alignItems: 'center' },
  bubble: {
    paddingHorizontal: 10,
    paddingVertical: 4,
    borderRadius: radius.sm,
    backgroundColor: colors.focusRing,
    color: colors.focusInk,
    fontFamily: fonts.mono,
    fontSize: tvType.body,
    fontWeight: '700',
  },
  times: { flexDirection: 'row', justifyContent: 'space-between', marginTop: 6 },
  time: { color: colors.textPrimary, fontFamily: fonts.mono, fontSize: tvType.small, ...shadow },
  length: { color: 'rgba(255,255,255,0.8)' },
});
