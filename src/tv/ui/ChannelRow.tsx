/*
 * Draws a channel with its number, logo, name and current programme. The channel comes in as a
 * prop, but whether it is followed or playing comes from a context that the list around it
 * provides, and the programme from the guide. A coarse clock moves the progress bar. Focus turns
 * the row into a light one, so the inks and the track are chosen anew for it.
 */
import { createContext, use } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { ChannelDto } from '@/api/contracts/catalog';
import { useCoarseNow } from '@/app/clocks';
import { channelRef, programProgress } from '@/data/channels';
import { useNowNext } from '@/data/guide/epgNow';
import { MarqueeText } from '@/native/MarqueeText';
import { PlayIcon, StarIcon } from './icons';
import { LogoBox } from './LogoBox';
import { text, theme, tvType } from './theme';

/** What the rows of a list of channels look at beside their channel. */
export const ChannelMarks = createContext<{ followed: ReadonlySet<string>; playingId: string | null }>({
  followed: new Set(),
  playingId: null,
});

type ChannelRowProps = {
  channel: ChannelDto;
  /**
   * Given by the list; it also sets the name scrolling if MarqueeText needs to.
   */
  focused: boolean;
  /** What has run of the programme shows under its name, not beside it. */
  isNarrow?: boolean;
};

/** A channel and what is on, in a `FocusList`. */
export function ChannelRow({ channel, focused, isNarrow = false }: ChannelRowProps) {
  const { t } = useTranslation();
  // Without a provider the defaults apply: no row has a star and none counts as playing.
  const { followed, playingId } = use(ChannelMarks);
  const now = useCoarseNow();
  const guide = useNowNext(channel);
  const current = guide?.now;
  const isPlaying = channel.id === playingId;
  // Focus wins over playing, as the accent is meant for the dark ground. A playing row in focus is
  // still told apart by the play icon in place of its number.
  const ink = focused ? colors.focusInk : isPlaying ? colors.accent : colors.textPrimary;
  const faint = focused ? 'rgba(17,17,19,0.68)' : colors.textSecondary;
  // Built once and placed in one of two spots: under the texts in a narrow row, at the end of a
  // wide one. Without a current programme it is undefined, and the track goes along with the bar.
  const progress = current && (
    <View style={[styles.track, isNarrow && styles.thinTrack, focused && styles.darkTrack]}>
      <View style={[styles.fill, { width: `${programProgress(current, now)}%` }]} />
    </View>
  );
  // The second line has three cases: the programme's title, the no-data text once a guide is there
  // and no longer pending, and until then a blank. So a row that is still waiting doesn't claim
  // that there is no data.
  return (
    <View style={[styles.row, isNarrow && styles.narrow, focused && styles.focused]}>
      <View style={isNarrow ? styles.narrowNumber : styles.numberPlace}>
        {isPlaying ? (
          <PlayIcon size={12} color={ink} />
        ) : (
          <Text numberOfLines={1} style={[styles.number, { color: faint }]}>
            {channel.number}
          </Text>
        )}
      </View>
      <View style={styles.logo}>
        <LogoBox url={channel.logoUrl} name={channel.name} size={34} />
      </View>
      <View style={styles.texts}>
        <View style={styles.nameLine}>
          <View style={styles.name}>
            <MarqueeText text={channel.name} active={focused} style={[text.strong, { color: ink }]} />
          </View>
          {followed.has(channelRef(channel)) && <StarIcon size={12} color={focused ? ink : colors.accent} />}
        </View>
        <Text numberOfLines={1} style={[text.caption, { color: faint }]}>
          {current?.title ?? (guide && !guide.pending ? t('tv.guide.noData') : KEEPS_THE_LINE)}
        </Text>
        {isNarrow && progress}
      </View>
      {!isNarrow && progress}
    </View>
  );
}

/**
 * A no-break space gives the text a line to measure, so the name doesn't shift when the programme
 * arrives.
 */
const KEEPS_THE_LINE = '\u00a0';

const { colors, fonts, radius } = theme;

/**
 * The number's place has a fixed width, 44 or 40 in a narrow row, so the logos line up whether a
 * short number, a long one or the play icon stands before them.
 */
const styles = StyleSheet.create({
  row: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginVertical: 1,
    paddingHorizontal: 12,
    borderRadius: radius.sm,
  },
  narrow: { gap: 10, paddingHorizontal: 8 },
  focused: { backgroundColor: colors.focusRing },
  numberPlace: { width: 44, alignItems: 'flex-end' },
  narrowNumber: { width: 40, alignItems: 'flex-end' },
  number: { fontFamily: fonts.mono, fontSize: tvType.small },
  /** Logos are made for a dark ground, also while their row is white. */
  logo: { borderRadius: radius.sm, backgroundColor: colors.bg },
  texts: { flex: 1, gap: 1 },
  nameLine: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  name: { flexShrink: 1 },
  track: { width: 72, height: 3, borderRadius: 2, backgroundColor: 'rgba(255,255,255,0.2)' },
  thinTrack: { width: '100%', height: 2, marginTop: 2 },
  darkTrack: { backgroundColor: 'rgba(0,0,0,0.15)' },
  fill: { height: '100%', borderRadius: 2, backgroundColor: colors.accent },
});
