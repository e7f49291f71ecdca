/*
 * Draws the lowest row of controls over the picture, which differs by what plays. A film gets its
 * time, a seek bar and its length; a channel gets just its number. Each part reads its own piece
 * of the playing, progress or page state, so that a tick of the clock redraws the times and not
 * the whole bar. Presses go straight to the player or to the full-screen calls, after
 * touchControls has noted that the controls are in use.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { durationText } from '@/data/clockText';
import { canFillScreen, fillScreen, leaveFullScreen, useIsScreenFilled } from '@/native/fullScreen';
import { Touchable } from '@/native/touch/Touchable';
import { CollapseIcon, ExpandIcon, SkipTrackIcon } from '@/phone/ui/icons';
import { colors, mradius, space, TOUCH, text } from '@/phone/ui/theme';
import { playItem } from '@/playback/loading';
import { isFilmLike, queueOf } from '@/playback/playerState';
import { usePlayer, usePlaying, useProgress } from '@/playback/usePlaying';
import { FlatIcon } from './FlatIcon';
import { touchControls, usePageState } from './pageState';
import { SeekBar } from './SeekBar';

/**
 * `side` is the padding of the bar, and NextEpisode needs it again: it is positioned absolutely,
 * so the padding doesn't move it.
 */
export function BottomBar({ isWide, side }: { isWide: boolean; side: number }) {
  const isFilm = usePlaying(isFilmLike);
  return (
    <View style={{ paddingHorizontal: side, pointerEvents: 'box-none' }}>
      {isWide && <NextEpisode side={side} />}
      <View style={styles.row}>
        {isFilm ? <FilmPlace /> : <ChannelNumber />}
        <FullScreenButton />
      </View>
    </View>
  );
}

function FilmPlace() {
  // While the user scrubs, the left time follows the finger and not the player. The fallback is
  // `??`, because 0 is a real place to scrub to: with `||` the start of the film would show the
  // playing position.
  const scrubSec = usePageState((state) => state.scrubSec);
  // Floored inside the selector, so that 12.2 and 12.9 both give 12 and the text is drawn anew
  // once a second at most.
  const positionSec = useProgress((progress) => Math.floor(progress.positionSec));
  const durationSec = useProgress((progress) => progress.durationSec);
  return (
    <>
      <Text style={styles.time}>{durationText(scrubSec ?? positionSec)}</Text>
      <SeekBar />
      <Text style={styles.time}>{durationText(durationSec)}</Text>
    </>
  );
}

function ChannelNumber() {
  // Without a number the text is empty but still drawn: its flex: 1 is what holds the full-screen
  // button at the right edge.
  const number = usePlaying((state) => state.channel?.number);
  return <Text style={styles.number}>{number ? `#${number}` : ''}</Text>;
}

function NextEpisode({ side }: { side: number }) {
  const { t } = useTranslation();
  const player = usePlayer();
  // The index of the next item, or null at the end. With three items, queueIndex 1 gives 2, while
  // queueIndex 2 finds nothing at 3 and gives null, so no button is drawn.
  const next = usePlaying((state) => (queueOf(state)[state.queueIndex + 1] ? state.queueIndex + 1 : null));
  if (next === null) return null;
  return (
    <Touchable
      onPress={() => {
        touchControls();
        playItem(player, next);
      }}
      style={[styles.next, { right: side }]}
    >
      <SkipTrackIcon dir="next" size={16} color={colors.textPrimary} />
      <Text style={text.label}>{t('m.player.nextEpisode')}</Text>
    </Touchable>
  );
}

/** Where a phone has none, turning it does the same. */
function FullScreenButton() {
  const { t } = useTranslation();
  const isFilled = useIsScreenFilled();
  // This return must stay below the hooks, which React needs in the same order at each drawing.
  if (!canFillScreen) return null;
  const toggle = () => {
    touchControls();
    if (isFilled) leaveFullScreen();
    else void fillScreen();
  };
  const Icon = isFilled ? CollapseIcon : ExpandIcon;
  return (
    <FlatIcon label={t(isFilled ? 'm.player.exitFullscreen' : 'm.player.fullscreen')} onPress={toggle}>
      <Icon size={20} color={colors.textPrimary} />
    </FlatIcon>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', minHeight: TOUCH },
  time: { ...text.figures, minWidth: TOUCH, textAlign: 'center' },
  number: { ...text.figures, flex: 1, paddingHorizontal: space.sm },
  /** Above the row, which it doesn't make higher: the keys stay in the middle. */
  next: {
    position: 'absolute',
    bottom: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    minHeight: TOUCH,
    paddingHorizontal: space.md,
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.4)',
    borderRadius: mradius.md,
    backgroundColor: 'rgba(0,0,0,0.4)',
  },
});
