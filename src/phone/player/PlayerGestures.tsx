/*
 * Turns touches on the picture into a tap that toggles the controls or a drag that changes
 * brightness or volume, and shows the level while it changes. PlayerGestures finds the axis of a
 * drag, keeps it until the finger lifts and sets the level; LevelSign, drawn apart, reads the
 * result from the shared levels and the player. Brightness is done by a black layer over the
 * picture, volume by the player.
 */
import { useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { transition } from '@/native/motion';
import { DragArea, type Finger } from '@/native/touch/DragArea';
import { canSetVolume } from '@/native/video/abilities';
import { SunIcon, VolumeIcon } from '@/phone/ui/icons';
import { colors, mradius, space, text } from '@/phone/ui/theme';
import { usePlayer, usePlaying } from '@/playback/usePlaying';
import {
  type Axis,
  axisOf,
  hideLevelSoon,
  isTap,
  levelAfter,
  levelOf,
  nudgedAxis,
  setLevel,
  useLevels,
} from './levels';
import { toggleControls } from './pageState';

/** Over the picture: a tap shows the controls, a drag up or down makes it brighter or louder. */
export function PlayerGestures({ changesLevels }: { changesLevels: boolean }) {
  const player = usePlayer();
  const brightness = useLevels((levels) => levels.brightness);
  // The drag under way, or null. It is a ref because a change of it needs no drawing.
  const change = useRef<{ axis: Axis; from: number } | null>(null);
  const onDrag = (finger: Finger) => {
    if (!changesLevels) return;
    // The axis is settled once per drag, so a finger that wanders sideways can't switch from
    // brightness to volume.
    const axis = change.current?.axis ?? axisOf(finger, nudgedAxis());
    // Leaves before `change` is set, so where the volume can't be set, such a drag has no effect
    // and shows no sign.
    if (!axis || (axis === 'volume' && !canSetVolume)) return;
    // Keeps the level from the start of the drag. Each new level is worked out from it and the
    // finger, not from the level before, so nothing adds up from one event to the next.
    change.current ??= { axis, from: levelOf(axis, player) };
    setLevel(axis, levelAfter(axis, change.current.from, finger), player);
  };
  const end = () => {
    if (change.current) hideLevelSoon();
    change.current = null;
  };
  // The test has to come before end(), which clears `change`; the other way round, a short drag
  // could also count as a tap.
  const onLetGo = (finger: Finger) => {
    if (!change.current && isTap(finger)) toggleControls();
    end();
  };
  // The layer is the reverse of the level: brightness 0.7 gives black at an opacity of 0.3, and 1
  // leaves the picture as it is.
  return (
    <>
      <View style={[styles.dim, { opacity: 1 - brightness }]} />
      <DragArea
        testID="picture"
        onDrag={onDrag}
        onLetGo={onLetGo}
        onLost={end}
        style={StyleSheet.absoluteFill}
      />
    </>
  );
}

/** How bright or loud it is while that changes. */
export function LevelSign() {
  const { t } = useTranslation();
  // `shown` says which level and `isShown` whether it is visible. The sign stays mounted at
  // opacity 0, so that it can fade.
  const { shown, isShown, brightness } = useLevels();
  const volume = usePlaying((state) => state.volume);
  const isVolume = shown === 'volume';
  // Both levels run from 0 to 1, so 0.456 becomes 46, used for the height of the bar, the figure
  // and the label alike.
  const percent = Math.round((isVolume ? volume : brightness) * 100);
  const Icon = isVolume ? VolumeIcon : SunIcon;
  return (
    <View style={[styles.place, isVolume ? styles.right : styles.left, !isShown && styles.gone]}>
      <View style={styles.sign} aria-hidden={!isShown}>
        <Icon size={22} color={colors.textPrimary} />
        <View style={styles.track}>
          <View style={[styles.fill, { height: `${percent}%` }]} />
        </View>
        <Text
          aria-label={`${t(isVolume ? 'm.player.volume' : 'm.player.brightness')} ${percent}%`}
          style={text.figures}
        >
          {percent}
        </Text>
      </View>
    </View>
  );
}

/**
 * `dim` and `place` let touches through to the DragArea. In `track`, 'flex-end' makes the bar fill
 * from the bottom up.
 */
const styles = StyleSheet.create({
  dim: { ...StyleSheet.absoluteFill, backgroundColor: '#000', pointerEvents: 'none' },
  place: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    justifyContent: 'center',
    pointerEvents: 'none',
    ...transition('opacity', 260),
  },
  left: { left: '9%' },
  right: { right: '9%' },
  gone: { opacity: 0 },
  sign: {
    width: 48,
    alignItems: 'center',
    gap: space.sm,
    paddingVertical: space.md,
    borderRadius: mradius.lg,
    backgroundColor: 'rgba(0,0,0,0.62)',
  },
  track: {
    width: 6,
    height: 130,
    justifyContent: 'flex-end',
    borderRadius: mradius.pill,
    backgroundColor: 'rgba(255,255,255,0.22)',
    overflow: 'hidden',
  },
  fill: { backgroundColor: colors.accent },
});
