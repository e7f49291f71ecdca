/*
 * Draws a card for one channel: its logo and name, the programme that is on and the one after it.
 * A coarse clock keeps it going: each new value asks ensureWindow for the channel's programmes
 * again, while useNowNext reads what is known of them. Place puts the same clock value into the
 * progress bar and the minutes left.
 */
import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { ChannelDto } from '@/api/contracts/catalog';
import type { EpgEntryDto } from '@/api/contracts/guide';
import { useCoarseNow } from '@/app/clocks';
import { clockRange, clockText } from '@/data/clockText';
import { ensureWindow, useNowNext } from '@/data/guide/epgNow';
import { ChannelLogo } from '@/phone/ui/ChannelLogo';
import { ProgrammeProgress } from '@/phone/ui/ProgrammeProgress';
import { colors, space, text } from '@/phone/ui/theme';

/** The channel that plays, with what is on and what comes next. */
export function NowCard({ channel }: { channel: ChannelDto }) {
  const { t } = useTranslation();
  // One reading serves the effect and Place, so the bar and the minutes agree within a render.
  const at = useCoarseNow();
  // biome-ignore lint/correctness/useExhaustiveDependencies: programmes end while nobody moves
  useEffect(() => ensureWindow([channel]), [channel, at]);
  // No answer at all counts as pending. The line then stays blank, and the text for no programme
  // appears only once pending is false and nothing is on.
  const { now, next, pending = true } = useNowNext(channel) ?? {};
  return (
    <View style={styles.card}>
      <ChannelLogo channel={channel} size={56} />
      <View style={styles.texts}>
        <Text role="heading" numberOfLines={1} style={text.section}>
          {channel.name}
        </Text>
        <Text numberOfLines={1} style={[text.body, !now && styles.none]}>
          {now?.title ?? (pending ? '' : t('player.noProgramme'))}
        </Text>
        {now && <Place programme={now} at={at} />}
        {next && (
          <View style={styles.line}>
            <Text style={styles.time}>{clockText(next.start)}</Text>
            <Text numberOfLines={1} style={styles.next}>
              {next.title}
            </Text>
          </View>
        )}
      </View>
    </View>
  );
}

function Place({ programme, at }: { programme: EpgEntryDto; at: number }) {
  const { t } = useTranslation();
  // Rounded up and held at zero: with 20.5 minutes to go it says 21, and a clock that has passed
  // the stop gives 0, not a negative number.
  const left = Math.max(0, Math.ceil((Date.parse(programme.stop) - at) / 60_000));
  return (
    <View style={styles.line}>
      <Text style={styles.time}>{clockRange(programme.start, programme.stop)}</Text>
      <View style={styles.bar}>
        <ProgrammeProgress programme={programme} at={at} />
      </View>
      <Text style={styles.time}>{t('player.minutesLeft', { n: left })}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  /** What is on comes later, and mustn't move what is below. */
  card: { flexDirection: 'row', height: 100, paddingHorizontal: space.md, paddingTop: 12 },
  texts: { flex: 1, minWidth: 0, marginLeft: 12 },
  none: { color: colors.textSecondary },
  line: { flexDirection: 'row', alignItems: 'center', gap: space.sm },
  time: { ...text.figures, color: colors.textSecondary, fontWeight: '500' },
  bar: { flex: 1, maxWidth: 90 },
  next: { ...text.small, flexShrink: 1 },
});
