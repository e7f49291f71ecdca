/*
 * Shifts the subtitles in time with a key on each side and the present offset between them. The
 * offset itself lives in the player's state: a press works out a new value and sets it, and the
 * changed state redraws the figure. Nothing is kept here.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { Touchable } from '@/native/touch/Touchable';
import { colors, mradius, mtype, space, TOUCH, text } from '@/phone/ui/theme';
import { offsetText, steppedOffset } from '@/playback/subtitleOffset';
import { setTextOffset } from '@/playback/tracks';
import { useOnlineSubtitles, usePlayer, usePlaying } from '@/playback/usePlaying';

/** How much later the texts come; a press on the time itself takes it back. */
export function SubtitleTiming() {
  const { t } = useTranslation();
  const player = usePlayer();
  // The figure made from this is a polite live region, so a screen reader speaks the new time
  // after a press while the focus stays on the key.
  const offsetMs = usePlaying((state) => state.textOffsetMs);
  // A search under way or a subtitle being loaded disables all three keys, the reset too.
  const isBusy = useOnlineSubtitles(({ isSearching, loadingId }) => isSearching || loadingId !== null);
  // Sets a whole new offset and doesn't add to the old one. steppedOffset works it out from the
  // offset of the last render, with -1 for earlier and 1 for later.
  const move = (by: -1 | 1) => setTextOffset(player, steppedOffset(offsetMs, by));
  return (
    <View style={styles.row}>
      <Key label={t('player.subtitleEarlier')} sign="−" disabled={isBusy} onPress={() => move(-1)} />
      <Touchable
        label={t('player.subtitleReset')}
        disabled={isBusy}
        onPress={() => setTextOffset(player, 0)}
        style={styles.time}
      >
        <Text style={text.caption}>{t('player.subtitleSync')}</Text>
        <Text aria-live="polite" style={styles.figure}>
          {offsetText(offsetMs, t)}
        </Text>
      </Touchable>
      <Key label={t('player.subtitleLater')} sign="+" disabled={isBusy} onPress={() => move(1)} />
    </View>
  );
}

type KeyProps = { label: string; sign: string; disabled: boolean; onPress: () => void };

/**
 * The sign is only drawn. The rest of the props go on to Touchable, so the key is named by its
 * label and not by a bare plus or minus.
 */
const Key = ({ sign, ...press }: KeyProps) => (
  <Touchable {...press} style={[styles.key, press.disabled && styles.off]}>
    <Text style={text.title}>{sign}</Text>
  </Touchable>
);

/**
 * The outer keys have a fixed width and the middle takes what is left, up to 160. So the keys stay
 * under the finger while the figure between them grows or shrinks.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.sm,
    paddingHorizontal: space.md,
    paddingBottom: space.sm,
  },
  time: { flex: 1, maxWidth: 160, height: TOUCH, alignItems: 'center', justifyContent: 'center' },
  figure: { ...text.figures, fontSize: mtype.body },
  key: {
    width: 76,
    height: TOUCH,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: mradius.md,
    backgroundColor: colors.surfaceRaised,
  },
  off: { opacity: 0.45 },
});
