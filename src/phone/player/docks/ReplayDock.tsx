/*
 * Stands below a replayed programme: a head with its title, channel and airing time, a button back
 * to live, and the channel's guide. The guide can lead to live too, or start another replay on the
 * same channel. The player and the channel's library are read here and handed to the choosing
 * functions, which do the switching.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { useCoarseNow } from '@/app/clocks';
import { clockRange, dayText } from '@/data/clockText';
import { usePhoneLibrary } from '@/data/phoneLists';
import { LongText } from '@/native/LongText';
import { Touchable } from '@/native/touch/Touchable';
import { ChannelGuide } from '@/phone/guide/ChannelGuide';
import { replayProgramme, watchLive } from '@/phone/player/choosing';
import { LiveIcon } from '@/phone/ui/icons';
import { colors, mradius, space, TOUCH, text } from '@/phone/ui/theme';
import type { Replay } from '@/playback/request';
import { usePlayer } from '@/playback/usePlaying';

/** The programme that is seen again, the way back to what is on, and the channel's others. */
export function ReplayDock({ replay: { channel, programme } }: { replay: Replay }) {
  const { t, i18n } = useTranslation();
  const player = usePlayer();
  const library = usePhoneLibrary(channel.playlistId);
  const now = useCoarseNow();
  // The button in the head and the guide's onWatch share this, so both ways back to live do the
  // same.
  const backToLive = () => watchLive(player, library);
  // The day is worded relative to the coarse clock, so it can change while the dock stays open.
  // Empty parts are filtered out before the join: without a day text the clock range stands alone,
  // with no separator before it.
  const aired = [
    dayText(Date.parse(programme.start), now, i18n.language, t),
    clockRange(programme.start, programme.stop),
  ];
  return (
    <>
      <View style={styles.head}>
        <View style={styles.texts}>
          <LongText role="heading" lines={2} style={text.section}>
            {programme.title}
          </LongText>
          <Text numberOfLines={1} style={text.small}>
            {channel.name}
          </Text>
          <Text numberOfLines={1} style={styles.aired}>
            {aired.filter(Boolean).join(' · ')}
          </Text>
        </View>
        <Touchable onPress={backToLive} style={styles.live}>
          <LiveIcon size={18} color={colors.bg} />
          <Text style={styles.liveLabel}>{t('m.player.backToLive')}</Text>
        </Touchable>
      </View>
      <ChannelGuide
        channel={channel}
        replayed={programme}
        onWatch={backToLive}
        onReplay={(other) => replayProgramme(player, channel, other)}
      />
    </>
  );
}

/**
 * The button takes at most 45% of the head and its label may shrink, so a long translation can't
 * push the title out. The texts need minWidth 0 to become narrower than their content.
 */
const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: space.sm, padding: space.md },
  texts: { flex: 1, minWidth: 0 },
  aired: { ...text.figures, marginTop: 2, color: colors.textSecondary, fontWeight: '500' },
  live: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    minHeight: TOUCH,
    maxWidth: '45%',
    paddingHorizontal: 12,
    borderRadius: mradius.md,
    backgroundColor: colors.accent,
  },
  liveLabel: { ...text.label, flexShrink: 1, color: colors.bg, fontWeight: '700' },
});
