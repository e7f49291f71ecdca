/*
 * Draws one cell of a row at the position worked out for it, with a look that depends on the
 * programme's state and on the focus. The label inside follows the timeline, so that a programme
 * which began before the visible part can still be read. Only the label listens to the store; the
 * memoized cell around it is not drawn again when the timeline moves.
 */
import { memo, type ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { ChannelDto } from '@/api/contracts/catalog';
import type { ProgrammeState } from '@/data/guide/programmes';
import { ReplayGlyph } from '@/drawings/ReplayGlyph';
import { BellIcon } from '@/tv/ui/icons';
import { text, theme } from '@/tv/ui/theme';
import type { GuideCell } from './cells';
import { pointAt, useGuide } from './guideState';
import { programmeTime } from './programme';
import { GLIDING } from './Track';

type ProgrammeCellProps = {
  channel: ChannelDto;
  cell: GuideCell;
  /**
   * Empty for a cell without data while its row loads, which then gets neither a ground nor a
   * dashed border.
   */
  title: string;
  /** Null where nothing is known. */
  state: ProgrammeState | null;
  /** How much of it has run, in percent. */
  progress: number;
  focused: boolean;
};

/**
 * The time is left out below this width. An hour takes 300 px, so a programme needs 24 minutes to
 * show it.
 */
const WIDE_PX = 120;

export const ProgrammeCell = memo(function ProgrammeCell(props: ProgrammeCellProps) {
  const { channel, cell, title, state, progress, focused } = props;
  const isLive = state === 'live';
  // What can be replayed has run as well and is dimmed alike, until it gets the focus.
  const isOver = state === 'over' || state === 'replay';
  // Later styles win, so the focus comes last and covers the ground of the state. The gap to the
  // next cell is taken from the width: a cell of 34 px is drawn 31 px wide.
  return (
    <View
      style={[
        styles.cell,
        { left: cell.left, width: Math.max(20, cell.width - GAP) },
        state ? styles.programme : title !== '' && styles.hole,
        isLive && styles.live,
        isOver && !focused && styles.over,
        focused && (state || title !== '' ? styles.focused : styles.focusedNothing),
      ]}
      aria-selected={focused}
      // Before the list's own, which then brings the focus to the row.
      onPointerDown={() => pointAt(channel, cell)}
    >
      <InSight cell={cell}>
        <View style={styles.line}>
          {state === 'replay' && <ReplayGlyph size={13} color={theme.colors.textSecondary} />}
          {state === 'reminded' && <BellIcon size={12} color={focused ? colors.focusInk : colors.accent} />}
          <Text
            numberOfLines={1}
            style={[styles.title, !state && styles.nothing, focused && styles.focusedTitle]}
          >
            {title}
          </Text>
        </View>
        {cell.programme && cell.width >= WIDE_PX && (
          <Text numberOfLines={1} style={[styles.time, focused && styles.focusedTime]}>
            {programmeTime(cell.programme)}
          </Text>
        )}
      </InSight>
      {isLive && <View style={[styles.progress, { width: `${progress}%` }]} />}
    </View>
  );
});

/** The name of a programme that began left of what shows comes along. */
function InSight({ cell, children }: { cell: GuideCell; children: ReactNode }) {
  // How much of the cell lies left of the window, but never so much that less than 24 px remain
  // for the label. A cell at 300 that is 300 px wide has 150 px hidden at offset 450, and at
  // offset 590 it stops at 276 instead of 290. Cells that begin in sight give 0 throughout and are
  // not drawn again.
  const hiddenPx = useGuide(({ timeline }) =>
    Math.max(0, Math.min(timeline.offset - cell.left, cell.width - MIN_LABEL_PX)),
  );
  // A shifted label has to move with the same transition as the track, or it would wander within
  // its cell on the way.
  const glides = useGuide(({ timeline }) => hiddenPx > 0 && timeline.glides);
  // The margin takes away on the right what the shift adds, so a long title is cut at the cell's
  // end and does not run past it.
  return (
    <View
      style={[
        styles.label,
        glides && GLIDING,
        hiddenPx > 0 && { marginRight: hiddenPx, transform: [{ translateX: hiddenPx }] },
      ]}
    >
      {children}
    </View>
  );
}

const MIN_LABEL_PX = 24;
const GAP = 3;

const { colors, radius } = theme;

const styles = StyleSheet.create({
  cell: {
    position: 'absolute',
    top: 3,
    bottom: 3,
    justifyContent: 'center',
    paddingHorizontal: 8,
    borderRadius: radius.sm,
  },
  programme: { backgroundColor: colors.surface },
  hole: { borderWidth: 1, borderStyle: 'dashed', borderColor: colors.outline },
  live: {
    paddingLeft: 9,
    borderLeftWidth: 3,
    borderLeftColor: colors.accent,
    backgroundColor: colors.accentSoft,
  },
  over: { opacity: 0.45 },
  /** Over the next one, which a short one covers in part. */
  focused: { zIndex: 1, backgroundColor: colors.focusRing },
  label: { gap: 1 },
  /** While its row loads it is as wide as the screen, and would dazzle. */
  focusedNothing: { borderWidth: 2, borderColor: colors.focusRing },
  line: { flexDirection: 'row', alignItems: 'center', gap: 5 },
  title: { ...text.small, flexShrink: 1, color: colors.textPrimary, fontWeight: '600' },
  nothing: { color: colors.textSecondary, fontWeight: '400' },
  focusedTitle: { color: colors.focusInk },
  time: text.caption,
  focusedTime: { color: 'rgba(17,17,19,0.64)' },
  progress: { position: 'absolute', left: 0, bottom: 0, height: 2, backgroundColor: colors.accent },
});
