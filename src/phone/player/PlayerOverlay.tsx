/*
 * Draws what lies over the picture: a darkening scrim, then either a problem with the ways out of
 * it, or the state of the stream with the controls on top. PlayerOverlay reads the problem text
 * and the page's state and decides from them which layers are mounted. A problem outranks the
 * controls, and the lock swaps them for a single key. Presses go out to the player or back into
 * the page state, whose change then redraws the layers.
 */
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { animation, linearGradient, transition } from '@/native/motion';
import { Button } from '@/phone/ui/Button';
import { LockIcon, SkipTrackIcon } from '@/phone/ui/icons';
import { colors, space, text } from '@/phone/ui/theme';
import { retry, step } from '@/playback/loading';
import { missingLines } from '@/playback/missingLines';
import { isFilmLike } from '@/playback/playerState';
import { usePlayer, usePlaying } from '@/playback/usePlaying';
import { BottomBar } from './BottomBar';
import { FlatIcon } from './FlatIcon';
import { pressBack } from './leaving';
import { setLocked, usePageState } from './pageState';
import { TopBar } from './TopBar';
import { Transport } from './Transport';
import { useProblemText } from './useProblemText';

/** The controls, and why there is no picture. Between its buttons a finger reaches what lies below. */
export function PlayerOverlay({ isWide }: { isWide: boolean }) {
  const problem = useProblemText();
  // A problem only masks the flag here and leaves the page state as it is. Once the text is gone
  // the controls come back, if the page still wants them.
  const isShown = usePageState((state) => state.showsControls) && !problem;
  const isLocked = usePageState((state) => state.isLocked);
  const insets = useInsets(isWide);
  return (
    <View style={styles.layer}>
      <View style={[styles.scrim, isShown && styles.dark]} />
      {problem ? <ProblemLayer text={problem} /> : <StreamState isUnderControls={isShown && !isLocked} />}
      {isShown && (isLocked ? <Unlock insets={insets} /> : <Controls isWide={isWide} insets={insets} />)}
    </View>
  );
}

type Insets = { top: number; bottom: number; side: number };

/** A phone's edges and corners take touches for themselves. */
function useInsets(isWide: boolean): Insets {
  const edges = useSafeAreaInsets();
  // Upright, PlayerPage has already put a spacer of the safe area's height above the stage, so
  // adding the top edge here would count it twice.
  if (!isWide) return { top: 0, bottom: 0, side: space.sm };
  // Wide, the stage reaches the window's edges. Both sides get the larger of left and right, so
  // the row stays symmetrical: a notch of 44 on the left and 0 on the right gives 44 on both, as
  // long as space.md is smaller.
  return {
    top: Math.max(edges.top, space.sm),
    bottom: Math.max(edges.bottom, space.sm),
    side: Math.max(edges.left, edges.right, space.md),
  };
}

/**
 * Spans the height between the insets and spreads its three rows, so the bars sit at the edges and
 * the keys between them. It fades in over the same 160 ms as the scrim. On hiding it is unmounted
 * and goes at once, while the scrim still fades out.
 */
const Controls = ({ isWide, insets }: { isWide: boolean; insets: Insets }) => (
  <View style={[styles.controls, { top: insets.top, bottom: insets.bottom }]}>
    <TopBar isWide={isWide} side={insets.side} />
    <Transport isWide={isWide} side={insets.side} />
    <BottomBar isWide={isWide} side={insets.side} />
  </View>
);

/**
 * The one key left while the page is locked. It shows only while showsControls is set, and a press
 * clears the lock, upon which PlayerOverlay mounts Controls in its place.
 */
function Unlock({ insets }: { insets: Insets }) {
  const { t } = useTranslation();
  return (
    <View style={[styles.corner, { top: insets.top + 4, right: insets.side }]}>
      <FlatIcon label={t('m.player.unlock')} onPress={() => setLocked(false)}>
        <LockIcon color={colors.textPrimary} />
      </FlatIcon>
    </View>
  );
}

/** Whoever zaps comes past it. */
function ProblemLayer({ text: reason }: { text: string }) {
  const { t } = useTranslation();
  const player = usePlayer();
  // Null for anything film-like, which has no neighbouring channels to step to, and null leaves
  // the row with the two skip keys out. A live channel that fails can thus be passed without going
  // back first.
  const channel = usePlaying((state) => (isFilmLike(state) ? null : state.channel));
  return (
    <View style={[styles.centre, styles.problem]}>
      <Text role="alert" style={styles.reason}>
        {reason}
      </Text>
      {channel && (
        <View style={[styles.row, styles.neighbours]}>
          <FlatIcon label={t('m.player.prevChannel')} onPress={() => step(player, -1)}>
            <SkipTrackIcon dir="prev" color={colors.textPrimary} />
          </FlatIcon>
          <Text numberOfLines={1} style={styles.name}>
            {channel.name}
          </Text>
          <FlatIcon label={t('m.player.nextChannel')} onPress={() => step(player, 1)}>
            <SkipTrackIcon dir="next" color={colors.textPrimary} />
          </FlatIcon>
        </View>
      )}
      <View style={styles.row}>
        <Button kind="ghost" label={t('common.back')} onPress={() => pressBack(player)} />
        <Button label={t('common.retry')} onPress={() => retry(player)} />
      </View>
    </View>
  );
}

/** It is on its way, or half of it is missing. */
function StreamState({ isUnderControls }: { isUnderControls: boolean }) {
  const { t } = useTranslation();
  const isBuffering = usePlaying((state) => state.isBuffering);
  const missing = usePlaying((state) => state.missing);
  // A missing picture is told at once, whether or not the controls are out. Anything else that is
  // missing waits for the controls, so the text doesn't lie over a picture that runs. This comes
  // before the buffering check, so the ring and the text never show together.
  if (missing && (missing.picture || isUnderControls))
    return (
      <View style={[styles.centre, isUnderControls && styles.below]}>
        <Text style={styles.reason}>{missingLines(missing, t).join(' ')}</Text>
      </View>
    );
  // Reached also when something other than the picture is missing and the controls are away, so
  // the ring can still appear then.
  if (!isBuffering) return null;
  return (
    <View style={[styles.centre, styles.late]}>
      <ActivityIndicator size={RING} color={colors.accent} />
      <Text style={styles.buffering}>{t('player.buffering')}</Text>
    </View>
  );
}

/** Around the key that plays. */
const RING = 68;

/**
 * The order in the style arrays matters: centre lets touches through, and problem, coming after
 * it, turns them on again for its buttons. The ring stays invisible for 560 ms and is fully there
 * after 560 + 140 = 700 ms, so a quick start shows none. Its label is out of the flow, 34 px (half
 * of RING) plus space.xs below the middle; inside the flow it would push the ring upwards.
 */
const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' },
  scrim: {
    ...StyleSheet.absoluteFill,
    ...linearGradient(
      '180deg, rgba(0,0,0,0.65), rgba(0,0,0,0.35) 32%, rgba(0,0,0,0.35) 68%, rgba(0,0,0,0.65)',
    ),
    opacity: 0,
    pointerEvents: 'none',
    ...transition('opacity', 160),
  },
  dark: { opacity: 1 },
  controls: {
    position: 'absolute',
    left: 0,
    right: 0,
    justifyContent: 'space-between',
    pointerEvents: 'box-none',
    ...animation({ from: { opacity: 0 } }, 160),
  },
  corner: { position: 'absolute' },
  centre: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.md,
    padding: space.md,
    pointerEvents: 'none',
  },
  /** Between the keys and the lower bar. */
  below: { justifyContent: 'flex-end', paddingBottom: 46 },
  problem: { gap: space.sm, pointerEvents: 'auto' },
  /** Most channels start before one would see it. */
  late: animation({ from: { opacity: 0 } }, 140, { delayMs: 560 }),
  /** Below the ring, which stays in the middle. */
  buffering: { ...text.label, position: 'absolute', top: '50%', marginTop: RING / 2 + space.xs },
  reason: { ...text.body, maxWidth: 420, textAlign: 'center' },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.sm, maxWidth: '100%' },
  /** However long the name is: a finger passes several such channels. And away from the star, which comes next. */
  neighbours: { width: 300 },
  name: { ...text.strong, flex: 1, textAlign: 'center' },
});
