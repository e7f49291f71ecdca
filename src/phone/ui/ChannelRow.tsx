/*
 * Draws one channel as a row of fixed height, with what is on now and how far it has got. The
 * programme comes from `useNowNext`, the time for its progress from the coarse clock. A press on
 * the main part hands the channel back to `onPress`; `end` stands beside that part, not in it, so
 * its own presses stay apart. The memo compares props by identity, so it helps a list that passes
 * the same `onPress` each time.
 */
import { memo, type ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { ChannelDto } from '@/api/contracts/catalog';
import { useCoarseNow } from '@/app/clocks';
import { useNowNext } from '@/data/guide/epgNow';
import { Touchable } from '@/native/touch/Touchable';
import { ChannelLogo } from './ChannelLogo';
import { ProgrammeProgress } from './ProgrammeProgress';
import { colors, mtype, space, text } from './theme';

/**
 * The row's style takes its height from here too, so a list that reckons with this number stays in
 * step.
 */
export const CHANNEL_ROW_HEIGHT = 64;

type ChannelRowProps = {
  channel: ChannelDto;
  onPress: (channel: ChannelDto) => void;
  isPlaying?: boolean;
  /** Keeps a place for the number, also for a channel without one. */
  hasNumber?: boolean;
  /** What else can be pressed, like its star. A new element draws the row anew. */
  end?: ReactNode;
};

/** A channel and what is on. Whoever lists them asks for that, as `ChannelList` does. */
export const ChannelRow = memo(function ChannelRow(props: ChannelRowProps) {
  const { channel, onPress, isPlaying = false, hasNumber = false, end } = props;
  const at = useCoarseNow();
  // Five digits get smaller type to fit the same width: 9999 keeps the usual size, 10000 doesn't.
  // A missing number counts as 0, so as short.
  const isLong = (channel.number ?? 0) > 9999;
  const programme = useNowNext(channel)?.now;
  return (
    <View style={[styles.row, end ? styles.withEnd : null, isPlaying && styles.playing]}>
      <Touchable selected={isPlaying || undefined} onPress={() => onPress(channel)} style={styles.main}>
        {hasNumber && (
          <Text
            numberOfLines={1}
            style={[styles.number, isLong && styles.longNumber, isPlaying && styles.accent]}
          >
            {channel.number}
          </Text>
        )}
        <ChannelLogo channel={channel} size={44} />
        <View style={styles.texts}>
          <Text numberOfLines={1} style={[text.strong, isPlaying && styles.accent]}>
            {channel.name}
          </Text>
          {programme && (
            <>
              <Text numberOfLines={1} style={text.small}>
                {programme.title}
              </Text>
              <ProgrammeProgress programme={programme} at={at} />
            </>
          )}
        </View>
      </Touchable>
      {end}
    </View>
  );
});

/**
 * `withEnd` has to come after `row` to win with its own padding. The number's two margins cancel
 * out, so it takes 38 in all. `minWidth: 0` lets a long name be cut instead of pushing `end` out.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', height: CHANNEL_ROW_HEIGHT, paddingRight: space.md },
  withEnd: { paddingRight: space.xs },
  playing: { backgroundColor: colors.accentSoft },
  main: { flex: 1, flexDirection: 'row', alignItems: 'center', minWidth: 0, paddingLeft: space.md },
  number: {
    ...text.figures,
    width: 38,
    marginLeft: -space.sm,
    marginRight: space.sm,
    color: colors.textSecondary,
    fontSize: mtype.sub,
    fontWeight: '500',
    textAlign: 'right',
  },
  longNumber: { fontSize: mtype.caption },
  accent: { color: colors.accent },
  texts: { flex: 1, minWidth: 0, marginLeft: 12 },
});
