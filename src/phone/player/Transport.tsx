/*
 * Draws the large keys across the middle: pause between two keys that skip ten seconds in a film
 * or change the channel on live TV. When wide, a key for brightness and one for volume stand at
 * the outer ends. The film check picks label, icon and action alike, so the three have to change
 * together.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { canSetVolume } from '@/native/video/abilities';
import { PauseIcon, PlayIcon, Seek10Icon, SkipTrackIcon, SunIcon, VolumeIcon } from '@/phone/ui/icons';
import { colors } from '@/phone/ui/theme';
import { seekBy, togglePause } from '@/playback/controls';
import { step } from '@/playback/loading';
import { isFilmLike } from '@/playback/playerState';
import { usePlayer, usePlaying } from '@/playback/usePlaying';
import { FlatIcon } from './FlatIcon';
import { nudge } from './levels';
import { touchControls } from './pageState';

/**
 * The labels and icons of the two keys say ten as well, so a change here needs theirs too.
 */
const SKIP_SEC = 10;
/**
 * The three middle keys share this width, 3 * 66 = 198 px together.
 */
const KEY_PX = 66;

/** Across the middle of the picture. */
export function Transport({ isWide, side }: { isWide: boolean; side: number }) {
  const { t } = useTranslation();
  const player = usePlayer();
  const isFilm = usePlaying(isFilmLike);
  const isPaused = usePlaying((state) => state.isPaused);
  const color = colors.textPrimary;
  // The sign gives the direction for both uses: -1 is ten seconds back in a film, or the previous
  // channel; 1 is ten seconds forward, or the next channel.
  const go = (by: -1 | 1) => {
    touchControls();
    if (isFilm) seekBy(player, by * SKIP_SEC);
    else step(player, by);
  };
  return (
    <View style={[styles.row, { paddingHorizontal: side }]}>
      <View style={styles.edge}>
        {isWide && (
          <FlatIcon label={t('m.player.brightness')} onPress={() => nudge('brightness')}>
            <SunIcon size={24} color={color} />
          </FlatIcon>
        )}
      </View>
      <FlatIcon
        label={t(isFilm ? 'm.player.back10' : 'm.player.prevChannel')}
        width={KEY_PX}
        onPress={() => go(-1)}
      >
        {isFilm ? (
          <Seek10Icon dir="back" size={30} color={color} />
        ) : (
          <SkipTrackIcon dir="prev" size={30} color={color} />
        )}
      </FlatIcon>
      <FlatIcon
        label={t(isPaused ? 'player.play' : 'player.pause')}
        width={KEY_PX}
        onPress={() => {
          touchControls();
          togglePause(player);
        }}
      >
        {isPaused ? <PlayIcon size={46} color={color} /> : <PauseIcon size={44} color={color} />}
      </FlatIcon>
      <FlatIcon
        label={t(isFilm ? 'm.player.forward10' : 'm.player.nextChannel')}
        width={KEY_PX}
        onPress={() => go(1)}
      >
        {isFilm ? (
          <Seek10Icon dir="forward" size={30} color={color} />
        ) : (
          <SkipTrackIcon dir="next" size={30} color={color} />
        )}
      </FlatIcon>
      <View style={[styles.edge, styles.end]}>
        {isWide && canSetVolume && (
          <FlatIcon label={t('m.player.volume')} onPress={() => nudge('volume')}>
            <VolumeIcon size={24} color={color} />
          </FlatIcon>
        )}
      </View>
    </View>
  );
}

/**
 * Both edges are drawn even when they hold no key, and share the free width evenly. In a row of
 * 344 px each gets (344 - 198) / 2 = 73, so the play key stays in the middle also where only one
 * of the edges has a key. Touches between the keys pass through to the gestures below.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', pointerEvents: 'box-none' },
  edge: { flex: 1, alignItems: 'flex-start', pointerEvents: 'box-none' },
  end: { alignItems: 'flex-end' },
});
