/*
 * Draws the programme guide: a ruler of hours, one row per channel, and a line at the present
 * time. The list moves the focus from row to row, while left and right move the cursor within a
 * row through `guideState`. Loading the days waits until the focus has settled, and `isRunning` is
 * set meanwhile when a held key makes it jump over rows. Choosing hands on the channel, its place
 * among the others, and the cell under the cursor.
 */
import { useEffect, useRef } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { ChannelDto } from '@/api/contracts/catalog';
import { useCoarseNow } from '@/app/clocks';
import { createTimer } from '@/app/timer';
import { clockText } from '@/data/clockText';
import { channelDayOf, loadDays } from '@/data/guide/channelDay';
import type { Day } from '@/data/guide/days';
import { FocusList } from '@/native/list/FocusList';
import { useRemoteEvents } from '@/native/remote';
import { text, theme } from '@/tv/ui/theme';
import { cellIndexAt, cellsOf } from './cells';
import { GuideRow } from './GuideRow';
import { enterRow, moveInRow, useGuide } from './guideState';
import type { Chosen } from './ProgrammeSheet';
import { Track } from './Track';
import { CHANNEL_WIDTH, pxOf, ROW_HEIGHT, SLOT_MS, SLOT_WIDTH } from './timeline';

/** Three screens of rows: their days are there before the user is. */
const ROWS_AHEAD = 18;
/**
 * How long the focus has to rest before the days around it are loaded.
 */
const SETTLE_MS = 200;

/**
 * `channels` needs at least one entry, because the first counts as focused before the list has
 * reported any focus.
 */
type GuideGridProps = { channels: readonly ChannelDto[]; onChoose: (chosen: Chosen) => void };

/** The rows are a list with one focus; where that is in its row, the guide's cursor tells. */
export function GuideGrid({ channels, onChoose }: GuideGridProps) {
  const view = useGuide((state) => state.view);
  // The row itself, too: one that only changes its place keeps the focus without a word.
  const focused = useRef({ channel: channels[0]!, index: 0 });
  const settle = useRef(createTimer()).current;
  // Runs for new channels or another day. The cleanup stops the timer that would have ended a run,
  // so `isRunning` is cleared here, or it could stay set.
  useEffect(() => {
    useGuide.setState({ isRunning: false });
    loadDays(rowsFrom(channels, focused.current.index), view.day);
    return settle.stop;
  }, [channels, view.day, settle]);

  // A ref, because it changes with each key and nothing drawn depends on it.
  const isHeld = useRef(false);
  useRemoteEvents(({ type }) => {
    isHeld.current = type === 'repeat';
  });
  // Worked out when a key needs it, so it reflects the day's data at that moment and not at the
  // last render.
  const cellsIn = (channel: ChannelDto) => cellsOf(channelDayOf(channel, view.offset, view.day), view);
  const moveBy = (by: 1 | -1) => {
    const { channel } = focused.current;
    moveInRow(channel, cellsIn(channel), by, !isHeld.current);
  };
  const choose = (index: number) => {
    const channel = channels[index]!;
    const { isInTime, ms } = useGuide.getState().cursor;
    const cells = cellsIn(channel);
    // With the cursor outside the times, the channel itself is chosen and the cell is `null`.
    const cell = isInTime ? cells[cellIndexAt(cells, ms)]! : null;
    onChoose({ channel, ring: { channels, index }, cell });
  };

  // A click is not a held key, so it clears `isHeld`, which a repeated key may have left set. The
  // line for the present is drawn only at offset 0.
  return (
    <View
      style={styles.board}
      onPointerDown={() => {
        isHeld.current = false;
      }}
    >
      <Ruler day={view.day} />
      <FocusList
        items={channels}
        lineSize={ROW_HEIGHT}
        drawItem={drawRow}
        hasTVPreferredFocus
        onItemFocus={({ index }) => {
          // Compares with the row before, so it has to come before `focused` is overwritten. From
          // row 10 to 12 with the key held counts as running, from 10 to 11 does not.
          if (isHeld.current && Math.abs(index - focused.current.index) > 1)
            useGuide.setState({ isRunning: true });
          focused.current = { channel: channels[index]!, index };
          enterRow(focused.current.channel);
          // Left to the timer, so that rows merely passed on the way do not each load their days.
          settle.start(SETTLE_MS, () => {
            useGuide.setState({ isRunning: false });
            loadDays(rowsFrom(channels, index), view.day);
          });
        }}
        onItemSelect={({ index }) => choose(index)}
        onExitLeft={() => moveBy(-1)}
        onExitRight={() => moveBy(1)}
        style={styles.rows}
        testID="guide"
      />
      {view.offset === 0 && <NowLine day={view.day} />}
    </View>
  );
}

/**
 * Starts at the focused row: index 40 gives rows 40 to 57. Near the end the slice is just shorter.
 */
const rowsFrom = (channels: readonly ChannelDto[], index: number) =>
  channels.slice(index, index + ROWS_AHEAD);

const drawRow = (channel: ChannelDto, focused: boolean) => <GuideRow channel={channel} focused={focused} />;

function Ruler({ day }: { day: Day }) {
  // Counted from the day's own bounds rather than from a fixed 24 hours.
  const slots = Array.from({ length: (day.endMs - day.startMs) / SLOT_MS }, (_, i) => i);
  return (
    <View style={styles.ruler}>
      <Track>
        {slots.map((slot) => (
          <Hour key={slot} left={slot * SLOT_WIDTH + HOUR_INDENT} ms={day.startMs + slot * SLOT_MS} />
        ))}
      </Track>
    </View>
  );
}

/** Goes once it would be cut. */
function Hour({ left, ms }: { left: number; ms: number }) {
  // Selects a boolean, so scrolling redraws an hour only when it comes or goes. One at 306 still
  // shows at an offset of 306 and is gone at 307.
  const isInSight = useGuide(({ timeline }) => timeline.offset <= left);
  return (
    <View style={[styles.slot, { left }]}>
      {isInSight && <Text style={styles.hour}>{clockText(ms)}</Text>}
    </View>
  );
}

/**
 * Part of `left`, so the check for being cut looks at the text's own edge and not at the slot's.
 */
const HOUR_INDENT = 6;

/**
 * Reads the clock here and not in the grid, so that a tick redraws only the line.
 */
function NowLine({ day }: { day: Day }) {
  const now = useCoarseNow();
  return (
    <View style={styles.nowPlace}>
      <Track>
        <View style={[styles.now, { left: pxOf(now, day) }]} />
      </Track>
    </View>
  );
}

const { colors } = theme;

const styles = StyleSheet.create({
  board: { flex: 1 },
  rows: { flex: 1 },
  ruler: { height: 22, paddingLeft: CHANNEL_WIDTH },
  slot: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    justifyContent: 'center',
  },
  hour: { ...text.caption, fontFamily: theme.fonts.mono },
  nowPlace: {
    position: 'absolute',
    left: CHANNEL_WIDTH,
    right: 0,
    top: 18,
    bottom: 0,
    pointerEvents: 'none',
  },
  now: { position: 'absolute', top: 0, bottom: 0, width: 2, backgroundColor: colors.accent },
});
