/*
 * Keeps the player going outside its page and, when it floats, draws it as a small window that can
 * be dragged. The shown player comes from a store and is passed down by ShownPlayer, where the
 * parts below find it. One DragArea takes each touch: a movement beyond a few pixels drags the
 * window, and anything less is a tap, whose place decides between closing, pausing and opening the
 * page. While the finger moves, the style is written directly to the element; React learns the
 * place only when it comes to rest.
 */
import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAdultVisible } from '@/data/adult';
import { animation, transition } from '@/native/motion';
import { DragArea, type Finger } from '@/native/touch/DragArea';
import { VideoView } from '@/native/video/VideoView';
import { preloadPlayers } from '@/native/video/videoEngine';
import { CloseIcon, PauseIcon, PlayIcon } from '@/phone/ui/icons';
import { colors, text } from '@/phone/ui/theme';
import { togglePause } from '@/playback/controls';
import { currentItem, type Player, shownChannel } from '@/playback/playerState';
import { ShownPlayer, usePlaying } from '@/playback/usePlaying';
import { LockScreen } from './LockScreen';
import { PlayerCaptions } from './PlayerCaptions';
import { closePlayer, showPage, useShownPlayer } from './shownPlayer';
import { useProblemText } from './useProblemText';
import { actionAt, homeOf, settle, WINDOW } from './windowPlace';

/** What plays goes on in a small window while the user looks for something else. */
export function MiniPlayer() {
  const { player, isFloating } = useShownPlayer();
  useEffect(preloadPlayers, []);
  // The effect does nothing but return closePlayer, so the player is closed when this component
  // unmounts.
  useEffect(() => closePlayer, []);
  if (!player) return null;
  return (
    <ShownPlayer value={player}>
      <LockScreen />
      {isFloating && <FloatingWindow player={player} />}
    </ShownPlayer>
  );
}

/** Less is a tap. */
const DRAG_PX = 10;
/** It stays where it was put, also for what plays next. */
let lastPlace = { x: 0, y: 0 };

/**
 * `chosen` is the place the user asked for and `place` what the screen allows now. Both are
 * offsets from `home`, not screen coordinates.
 */
function FloatingWindow({ player }: { player: Player }) {
  const insets = useSafeAreaInsets();
  const screen = useWindowDimensions();
  const room = { ...screen, ...insets };
  const home = homeOf(room);
  const [chosen, setChosen] = useState(lastPlace);
  const place = settle(chosen, room); // the phone may have been turned since
  // Worked out once, in the initial state, so that later drawings don't change the animation and
  // start it again. It begins at the left edge, below the top inset, at the full width of the
  // screen: were the screen 400 wide and the window 200, the scale would be 2. This relies on the
  // transform origin being the top left corner.
  const [growth] = useState(() => shrinkingFrom(-home.x, insets.top - home.y, screen.width / WINDOW.width));
  const window = useRef<View>(null);
  const isDrag = useRef(false);
  useCloseWhenLocked();

  // Bypasses React, so that a drag costs no drawing per movement. A duration of '0s' keeps the
  // window right under the finger, while '' removes the inline value and lets the transition of
  // the stylesheet glide it into place.
  const moveTo = ({ x, y }: typeof place, duration: string) =>
    Object.assign((window.current as unknown as HTMLElement).style, {
      transform: `translate(${x}px, ${y}px)`,
      transitionDuration: duration,
    });
  const draggedTo = ({ dx, dy }: Finger) => ({ x: place.x + dx, y: place.y + dy });
  // moveTo is needed although setChosen follows. After a lost touch `place` is what React drew
  // last, so React would see no change and leave the window where the finger had dragged it.
  const rest = (at: typeof place) => {
    lastPlace = at;
    moveTo(at, '');
    setChosen(at);
  };
  const onDrag = (finger: Finger) => {
    // Once true, it stays true until the next touch, so a drag that returns to its start doesn't
    // end as a tap. A move of dx 12 and dy 3 gives 12 > 10 and is a drag; one of exactly 10 isn't.
    isDrag.current ||= Math.max(Math.abs(finger.dx), Math.abs(finger.dy)) > DRAG_PX;
    if (isDrag.current) moveTo(draggedTo(finger), '0s');
  };
  const onLetGo = (finger: Finger) => {
    if (isDrag.current) return rest(settle(draggedTo(finger), room));
    // The drawn keys have no handlers of their own, so where the finger was decides. Their places
    // in the styles and the areas in actionAt have to agree.
    const action = actionAt(finger);
    if (action === 'close') closePlayer();
    else if (action === 'pause') togglePause(player);
    else showPage();
  };
  return (
    <View
      ref={window}
      testID="mini-player"
      style={[
        styles.window,
        growth,
        { left: home.x, top: home.y, transform: [{ translateX: place.x }, { translateY: place.y }] },
      ]}
    >
      <VideoView engine={player.engine} />
      <PlayerCaptions pictureWidth={WINDOW.width} bottom="38%" />
      <State />
      <DragArea
        onTouch={() => {
          // Each touch begins as a tap; without this the one after a drag would count as a drag
          // too.
          isDrag.current = false;
        }}
        onDrag={onDrag}
        onLetGo={onLetGo}
        onLost={() => rest(place)}
        style={StyleSheet.absoluteFill}
      >
        <Keys />
      </DragArea>
    </View>
  );
}

/** Out of the page's picture. */
const shrinkingFrom = (x: number, y: number, scale: number) =>
  animation({ from: { transform: `translate(${x}px, ${y}px) scale(${scale})` } }, 260, { easing: EASING });

/**
 * May stand below shrinkingFrom, which reads it only when called during a drawing.
 */
const EASING = 'cubic-bezier(0.2, 0.8, 0.2, 1)';

/**
 * `isAdult` is set in the store by useStopWhenLocked of ChannelWatch. Here no PIN is asked for:
 * once adult content is no longer visible, the window closes.
 */
function useCloseWhenLocked() {
  const isAdult = useShownPlayer((state) => state.isAdult);
  const showsAdult = useAdultVisible();
  useEffect(() => {
    if (isAdult && !showsAdult) closePlayer();
  }, [isAdult, showsAdult]);
}

/** A tap opens the page, where one can try again. */
function State() {
  // A problem takes the place of the spinner, also while the player still counts as buffering.
  const problem = useProblemText();
  const isBuffering = usePlaying((state) => state.isBuffering);
  return (
    <View style={styles.state}>
      {problem ? (
        <Text numberOfLines={3} style={styles.problem}>
          {problem}
        </Text>
      ) : (
        isBuffering && <ActivityIndicator color={colors.accent} />
      )}
    </View>
  );
}

/** The window itself takes the touches, so that a drag can begin on them. */
function Keys() {
  const { t } = useTranslation();
  // With a problem nothing runs, so the key shows "play" even if nobody paused.
  const isPaused = usePlaying((state) => state.isPaused || state.problem !== null);
  const title = usePlaying((state) => shownChannel(state)?.name ?? currentItem(state)?.title);
  const Icon = isPaused ? PlayIcon : PauseIcon;
  // The first view covers the whole window and gives it its name for screen readers. The two keys
  // come after it, and so lie above it.
  return (
    <>
      <View role="button" aria-label={title} style={StyleSheet.absoluteFill} />
      <View role="button" aria-label={t('m.player.close')} style={styles.close}>
        <View style={styles.badge}>
          <CloseIcon size={16} color={colors.textPrimary} />
        </View>
      </View>
      <View role="button" aria-label={t(isPaused ? 'player.play' : 'player.pause')} style={styles.pause}>
        <View style={[styles.badge, styles.large]}>
          <Icon size={20} color={colors.textPrimary} />
        </View>
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  window: {
    position: 'absolute',
    ...WINDOW,
    borderRadius: 12,
    backgroundColor: '#000',
    boxShadow: '0 0 0 1px rgba(255,255,255,0.12), 0 8px 24px rgba(0,0,0,0.6)',
    overflow: 'hidden',
    transformOrigin: '0 0',
    ...transition('transform', 320, 'cubic-bezier(0.3, 1.3, 0.5, 1)'),
  },
  state: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 12,
    paddingBottom: 20,
  },
  problem: { ...text.caption, color: colors.textPrimary, textAlign: 'center' },
  close: { position: 'absolute', top: 0, left: 0, width: 44, height: 44, padding: 6 },
  pause: {
    position: 'absolute',
    left: 66,
    bottom: 0,
    width: 52,
    height: 46,
    padding: 8,
    paddingHorizontal: 10,
  },
  badge: {
    width: 28,
    height: 28,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 16,
    backgroundColor: 'rgba(0,0,0,0.55)',
  },
  large: { width: 32, height: 32 },
});
