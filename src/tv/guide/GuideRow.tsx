/*
 * Draws one channel's row of the guide: the channel cell on the left and, beside it, the day's
 * programmes on the shared timeline. The guide store says which of the two parts can have the
 * focus and whether the rows are being run past, in which case placeholders take the programmes'
 * place. Otherwise the entries of the channel's day are turned into cells, first those around the
 * screen and then the whole day. The store is read through narrow selectors, so that a move of the
 * cursor or the timeline draws little again.
 */
import { memo, use, useDeferredValue, useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { ChannelDto } from '@/api/contracts/catalog';
import { useCoarseNow } from '@/app/clocks';
import { programProgress } from '@/data/channels';
import { loadDays, useChannelDay } from '@/data/guide/channelDay';
import { programmeState } from '@/data/guide/programmes';
import { animation } from '@/native/motion';
import { LogoBox } from '@/tv/ui/LogoBox';
import { text, theme, tvType } from '@/tv/ui/theme';
import { bucketOf, cellIndexAt, cellsAround, cellsOf } from './cells';
import { useGuide } from './guideState';
import { ProgrammeCell } from './ProgrammeCell';
import { Reminded } from './Reminded';
import { Track } from './Track';
import { CHANNEL_WIDTH } from './timeline';

/** Rows that are run past ask for nothing: each is there for less. */
const SETTLE_MS = 500;

const LOGO = 24;

/**
 * The focus of a row lies either on its channel or in the time, so at most one of the two parts is
 * told that it has it. While the rows run, Programmes is unmounted, which also drops its pending
 * request.
 */
export function GuideRow({ channel, focused }: { channel: ChannelDto; focused: boolean }) {
  const isInTime = useGuide(({ cursor }) => cursor.isInTime);
  const isRunning = useGuide((state) => state.isRunning);
  return (
    <View style={styles.row}>
      <ChannelCell channel={channel} focused={focused && !isInTime} isBare={isRunning} />
      {isRunning ? (
        <Shimmer pulses={false} />
      ) : (
        <Programmes channel={channel} focused={focused && isInTime} />
      )}
    </View>
  );
}

type ProgrammesProps = { channel: ChannelDto; focused: boolean };

const Programmes = memo(function Programmes({ channel, focused }: ProgrammesProps) {
  const { t } = useTranslation();
  const now = useCoarseNow();
  const reminded = use(Reminded);
  const view = useGuide((state) => state.view);
  // A row without the focus selects null, which stays the same wherever the cursor goes in time,
  // so such a move draws only the focused row again.
  const focusedMs = useGuide(({ cursor }) => (focused ? cursor.ms : null));
  const { entries, isLoading, isFetching } = useChannelDay(channel, view.offset, view.day);
  // biome-ignore lint/correctness/useExhaustiveDependencies: what is still missing is asked for with each tick
  useEffect(() => {
    // Leaving the row, or a change of channel or day, within 500 ms clears the timer before
    // anything is asked for. The last two arguments are handed on by setTimeout: loadDays gets a
    // list of this one channel, and the day.
    const settled = setTimeout(loadDays, SETTLE_MS, [channel], view.day);
    return () => clearTimeout(settled);
  }, [channel, view.day, now]);

  // Has to be the same array for the same entries and view, which cellsOf sees to. The check below
  // compares by identity, and a new array on each draw would make the row fall back to a part of
  // the day each time.
  const cells = cellsOf(entries, view);
  // What is around the screen comes first, and the rest of the day when there is time. From then on, a move
  // along the day draws nothing.
  const isWhole = useDeferredValue(cells, null) === cells;
  // Null once the whole day is drawn, which ends the row's interest in the offset. Until then only
  // a change of bucket counts: offsets from 600 to 899 all give bucket 2, for which cellsAround
  // keeps what lies between 0 and 1500 px plus the width of the timeline.
  const bucket = useGuide(({ timeline }) => (isWhole ? null : bucketOf(timeline.offset)));
  // Looked up in the full list, even if only a part is drawn. The part holds the same objects, so
  // comparing by identity below finds the cell.
  const focusedCell = focusedMs === null ? null : cells[cellIndexAt(cells, focusedMs)];
  return (
    <>
      <Track>
        {(bucket === null ? cells : cellsAround(cells, bucket)).map((cell) => {
          const { programme } = cell;
          // The key is the start before it is cut to the visible part of the day, so a cell keeps
          // its identity as today's beginning moves on. Spans never overlap, which makes it unique
          // in the row.
          return (
            <ProgrammeCell
              key={cell.startMs}
              channel={channel}
              cell={cell}
              title={programme?.title ?? (isLoading ? '' : t('tv.guide.noData'))}
              state={programme && programmeState(channel, programme, now, reminded)}
              progress={programme ? Math.round(programProgress(programme, now)) : 0}
              focused={cell === focusedCell}
            />
          );
        })}
      </Track>
      {isLoading && <Shimmer pulses={isFetching} />}
    </>
  );
});

type ChannelCellProps = { channel: ChannelDto; focused: boolean; isBare: boolean };

/**
 * While the rows run, isBare leaves out the logo but not its box, so the name stays where it is.
 */
const ChannelCell = memo(function ChannelCell({ channel, focused, isBare }: ChannelCellProps) {
  const { number, name, logoUrl } = channel;
  return (
    <View style={[styles.channel, focused && styles.focused]}>
      <Text numberOfLines={1} style={[styles.number, focused && styles.ink]}>
        {number ?? '—'}
      </Text>
      <View style={styles.logo}>{!isBare && <LogoBox url={logoUrl} name={name} size={LOGO} />}</View>
      <Text numberOfLines={2} style={[styles.name, focused && styles.ink]}>
        {name}
      </Text>
    </View>
  );
});

/** Stands in for the programmes until they are there. */
const Shimmer = ({ pulses }: { pulses: boolean }) => (
  <View style={[styles.shimmer, pulses && styles.pulsing]}>
    {PLACEHOLDERS.map((place) => (
      <View key={place.left} style={[styles.placeholder, place]} />
    ))}
  </View>
);

/**
 * Percentages of the room to the right of the channel. Each left also serves as a key, so no two
 * may be alike.
 */
const PLACEHOLDERS = [
  { left: '2%', width: '24%' },
  { left: '29%', width: '33%' },
  { left: '65%', width: '30%' },
] as const;

const { colors, fonts, radius } = theme;

const styles = StyleSheet.create({
  row: { flex: 1, flexDirection: 'row', alignItems: 'center' },
  channel: {
    width: CHANNEL_WIDTH - 8,
    height: 42,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    marginRight: 8,
    paddingRight: 6,
    borderRadius: radius.sm,
  },
  focused: { backgroundColor: colors.focusRing },
  /** With 50,000 channels it takes from the name. */
  number: {
    minWidth: 30,
    color: colors.textSecondary,
    fontFamily: fonts.mono,
    fontSize: tvType.caption,
    textAlign: 'right',
  },
  /** Logos are made for a dark ground, also while their row is white. */
  logo: { width: LOGO, height: LOGO, borderRadius: radius.sm, backgroundColor: colors.bg },
  name: {
    ...text.caption,
    flex: 1,
    minWidth: 0, // or one long word would lie over the programmes
    color: colors.textPrimary,
    fontWeight: '600',
    lineHeight: 14,
  },
  ink: { color: colors.focusInk },
  shimmer: {
    position: 'absolute',
    left: CHANNEL_WIDTH,
    right: 0,
    top: 3,
    bottom: 3,
    opacity: 0.35,
  },
  pulsing: animation({ from: { opacity: 0.35 }, to: { opacity: 0.8 } }, 550, { swings: true }),
  placeholder: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    borderRadius: radius.sm,
    backgroundColor: 'rgba(255,255,255,0.06)',
  },
});
