import { createContext, use, useCallback, useEffect, useMemo, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { ChannelDto } from '@/api/contracts/catalog';
import { useCoarseNow } from '@/app/clocks';
import { createTimer } from '@/app/timer';
import { channelRef, programProgress } from '@/data/channels';
import { ensureWindow, partitionEpgWindow, setEpgRepollWindow, useNowNext } from '@/data/guide/epgNow';
import { waitForTvWorkIdle } from '@/data/tvWorkIdle';
import { FocusList } from '@/native/list/FocusList';
import { MarqueeText } from '@/native/MarqueeText';
import { PlayIcon, StarIcon } from '@/tv/ui/icons';
import { LogoBox } from '@/tv/ui/LogoBox';
import { text, theme, tvMetrics, tvType } from '@/tv/ui/theme';

const SETTLE_MS = 200;
/** Rows before and after the focused one whose programmes are asked for. */
const GUIDE_ROWS = 14;

type ChannelListProps = {
  channels: readonly ChannelDto[];
  followed: ReadonlySet<string>;
  playingId: string | null;
  covered: boolean;
  onFocusChannel: () => void;
  onWatch: (channel: ChannelDto, index: number) => void;
  onOptions: (channel: ChannelDto, index: number) => void;
};

const Marks = createContext<Pick<ChannelListProps, 'followed' | 'playingId'>>({
  followed: new Set(),
  playingId: null,
});

export function ChannelList(props: ChannelListProps) {
  const { channels, followed, playingId, covered, onFocusChannel, onWatch, onOptions } = props;
  const marks = useMemo(() => ({ followed, playingId }), [followed, playingId]);
  const showGuideAround = useGuideWindow(channels, !covered);
  return (
    <Marks value={marks}>
      <FocusList
        items={channels}
        lineSize={tvMetrics.channelRowHeight}
        drawItem={drawChannel}
        covered={covered}
        onItemFocus={({ index }) => {
          onFocusChannel();
          showGuideAround(index);
        }}
        onItemSelect={({ index }) => onWatch(channels[index]!, index)}
        onItemLongSelect={({ index }) => onOptions(channels[index]!, index)}
        style={styles.list}
        testID="channels"
      />
    </Marks>
  );
}

/** Keeps what is on at hand for the rows in sight. Returns what tells it where the user is. */
function useGuideWindow(channels: readonly ChannelDto[], active: boolean) {
  const focusedIndex = useRef(0);
  const settle = useRef(createTimer()).current;
  const around = useCallback(() => {
    const at = focusedIndex.current;
    return channels.slice(Math.max(0, at - GUIDE_ROWS), at + GUIDE_ROWS);
  }, [channels]);
  const fetchSoon = useCallback(() => settle.start(SETTLE_MS, () => fetchGuide(around())), [settle, around]);
  useEffect(() => {
    if (!active) return;
    setEpgRepollWindow('live', around);
    fetchSoon();
    return () => {
      settle.stop();
      setEpgRepollWindow('live', null);
    };
  }, [active, around, fetchSoon, settle]);
  return (index: number) => {
    focusedIndex.current = index;
    fetchSoon();
  };
}

function fetchGuide(channels: readonly ChannelDto[]) {
  const { missing, stale } = partitionEpgWindow(channels);
  if (missing.length > 0) void ensureWindow(missing);
  if (stale.length > 0) void waitForTvWorkIdle().then(() => ensureWindow(stale));
}

const KEEPS_THE_LINE = '\u00a0';

const drawChannel = (channel: ChannelDto, focused: boolean) => (
  <ChannelRow channel={channel} focused={focused} />
);

function ChannelRow({ channel, focused }: { channel: ChannelDto; focused: boolean }) {
  const { t } = useTranslation();
  const { followed, playingId } = use(Marks);
  const now = useCoarseNow();
  const guide = useNowNext(channel);
  const ink = focused ? colors.focusInk : colors.textPrimary;
  const faint = focused ? 'rgba(17,17,19,0.68)' : colors.textSecondary;
  const current = guide?.now;
  const isPlaying = channel.id === playingId;
  return (
    <View style={[styles.row, focused && styles.focused]}>
      <View style={styles.numberPlace}>
        {isPlaying ? (
          <PlayIcon size={12} color={focused ? ink : colors.accent} />
        ) : (
          <Text style={[styles.number, { color: faint }]}>{channel.number}</Text>
        )}
      </View>
      <View style={styles.logo}>
        <LogoBox url={channel.logoUrl} name={channel.name} size={34} />
      </View>
      <View style={styles.name}>
        <View style={styles.nameLine}>
          <View style={styles.title}>
            <MarqueeText text={channel.name} active={focused} style={[styles.titleText, { color: ink }]} />
          </View>
          {followed.has(channelRef(channel)) && <StarIcon size={12} color={focused ? ink : colors.accent} />}
        </View>
        <Text numberOfLines={1} style={[styles.programme, { color: faint }]}>
          {current?.title ?? (guide && !guide.pending ? t('tv.guide.noData') : KEEPS_THE_LINE)}
        </Text>
      </View>
      {current && (
        <View style={[styles.track, focused && styles.darkTrack]}>
          <View style={[styles.fill, { width: `${programProgress(current, now)}%` }]} />
        </View>
      )}
    </View>
  );
}

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  list: { flex: 1 },
  row: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginVertical: 1,
    paddingHorizontal: 12,
    borderRadius: theme.radius.sm,
  },
  focused: { backgroundColor: colors.focusRing },
  numberPlace: { width: 44, alignItems: 'flex-end' },
  number: { fontFamily: fonts.mono, fontSize: tvType.small },
  /** Logos are made for a dark ground, also while their row is white. */
  logo: { borderRadius: theme.radius.sm, backgroundColor: colors.bg },
  name: { flex: 1, gap: 1 },
  nameLine: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  title: { flexShrink: 1 },
  titleText: text.strong,
  programme: text.caption,
  track: { width: 72, height: 3, borderRadius: 2, backgroundColor: 'rgba(255,255,255,0.2)' },
  darkTrack: { backgroundColor: 'rgba(0,0,0,0.15)' },
  fill: { height: 3, borderRadius: 2, backgroundColor: colors.accent },
});
