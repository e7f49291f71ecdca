import { memo, type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { type StyleProp, StyleSheet, useWindowDimensions, View, type ViewStyle } from 'react-native';
import { FocusView } from '../focus/FocusView';
import type { Direction, FocusViewRef } from '../focus/types';
import { transition } from '../motion';
import { heldStep, keptIndex, type ListItem, lastTarget, type Spot, spotAfter } from './listFocus';
import { clampOffset, linesAround, offsetShowing } from './listWindow';

/** `target` counts the things in a row that can have the focus, from 0. */
export type ListEvent = { id: string; index: number; target: number };

export type FocusListProps<Item extends ListItem> = {
  items: readonly Item[];
  horizontal?: boolean;
  columns?: number;
  /** From the start of one line to that of the next, px. */
  lineSize: number;
  /** Room before the first line and after the last, px. */
  inset?: number;
  /** Room after the last line if it differs, px. */
  endInset?: number;
  /** Called again only for a new item or when the focus comes or goes, so it must stay the same function. */
  drawItem: (item: Item, focused: boolean, target: number) => ReactNode;
  /** Something lies over the list: it neither takes the focus nor acts on keys. */
  covered?: boolean;
  hasTVPreferredFocus?: boolean;
  /** Where the list's own focus begins, as soon as that item is there. */
  startId?: string;
  /** Each new number brings the page's focus into the list. */
  focusNonce?: number;
  /** Each time the focus comes to an item, also when it comes back to the same. */
  onItemFocus?: (event: ListEvent) => void;
  onItemSelect?: (event: ListEvent) => void;
  onItemLongSelect?: (event: ListEvent) => void;
  /** The wheel brings others into sight, from the item with this index on. The focus stays where it is. */
  onScroll?: (from: number) => void;
  /** Without a handler the focus simply leaves in that direction. */
  onExitUp?: () => void;
  onExitDown?: () => void;
  onExitLeft?: () => void;
  onExitRight?: () => void;
  /** The end of the items comes into reach, or the user presses on at the last one. */
  onNeedMore?: () => void;
  style?: StyleProp<ViewStyle>;
  testID?: string;
};

/**
 * The engine under every list, rail and grid of the TV: one focus target to the page around it, a focus
 * of its own inside, and only a window of its items drawn.
 */
export function FocusList<Item extends ListItem>(props: FocusListProps<Item>) {
  const { items, horizontal = false, columns = 1, lineSize, inset = 0, covered = false, startId } = props;
  const screen = useWindowDimensions();
  const [viewSize, setViewSize] = useState(() => {
    const { width, height } = StyleSheet.flatten(props.style) ?? {};
    const size = horizontal ? width : height;
    return typeof size === 'number' ? size : horizontal ? screen.width : screen.height;
  });
  const [focusedId, setFocusedId] = useState(startId ?? null);
  const [wantedTarget, setWantedTarget] = useState(0);
  const [begunAt, setBegunAt] = useState(startId);
  if (startId !== begunAt) {
    setBegunAt(startId);
    setFocusedId(startId ?? focusedId);
  }
  const lastIndex = useRef(0);
  const [hasFocus, setHasFocus] = useState(false);
  const [scrolled, setScrolled] = useState<Scrolled>({ to: 0, glides: true, drawsMore: false });
  const heldRepeats = useRef(0);
  const target = useRef<FocusViewRef>(null);

  const index = keptIndex(items, { id: focusedId, index: lastIndex.current });
  const focused = items[index];
  const spot = { index, target: Math.min(wantedTarget, lastTarget(focused)) };
  const shape = { count: items.length, columns, horizontal };
  const { endInset = inset } = props;
  const geometry = { lineCount: Math.ceil(items.length / columns), lineSize, viewSize, inset, endInset };
  const offset = clampOffset(scrolled.to, geometry);
  const { from, to } = linesAround(offset, geometry, scrolled.drawsMore);
  const line = Math.floor(index / columns);

  /** A glide falls behind a held key and behind a far jump, and the focus would be out of sight. */
  const goTo = (next: Spot, glides = false) => {
    lastIndex.current = next.index; // found there at once, not by a walk through 100,000 items
    setFocusedId(items[next.index]!.id);
    setWantedTarget(next.target);
    const nextLine = Math.floor(next.index / columns);
    const leaps = !glides && Math.abs(nextLine - line) > 1;
    setScrolled({ to: offsetShowing(nextLine, offset, geometry), glides, drawsMore: !leaps });
  };
  // The items keep this one function, or each would be drawn again with every move.
  const latestGoTo = useRef(goTo);
  latestGoTo.current = goTo;
  const [point] = useState(() => (next: Spot) => latestGoTo.current(next, true));

  const move = (direction: Direction, repeat: boolean) => {
    heldRepeats.current = repeat ? heldRepeats.current + 1 : 0;
    const next = spotAfter(items, spot, direction, shape, heldStep(heldRepeats.current, shape));
    if (next !== null) {
      goTo(next, !repeat);
      return true;
    }
    if (direction === (horizontal ? 'right' : 'down')) props.onNeedMore?.();
    const exit = props[EXIT[direction]];
    exit?.();
    return exit !== undefined;
  };

  useEffect(() => {
    if (scrolled.drawsMore) return;
    const rest = setTimeout(() => setScrolled({ ...scrolled, drawsMore: true }), REST_MS);
    return () => clearTimeout(rest);
  }, [scrolled]);

  const { onItemFocus, onNeedMore } = props;
  const shownId = focused?.id;
  useLayoutEffect(() => {
    lastIndex.current = Math.max(0, index);
  }, [index]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the user may scroll it out of sight, new items may not
  useLayoutEffect(() => {
    const to = offsetShowing(Math.max(0, line), offset, geometry);
    if (to !== offset) setScrolled({ to, glides: false, drawsMore: true });
  }, [line, viewSize]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: an item that only changes its place keeps the focus
  useLayoutEffect(() => {
    if (!hasFocus || shownId === undefined) return;
    setFocusedId(shownId); // kept from now on, also when the list changes before the user moves
    onItemFocus?.({ ...spot, id: shownId });
  }, [hasFocus, shownId]);

  const { focusNonce = 0 } = props;
  const answered = useRef(0);
  useEffect(() => {
    if (focusNonce === answered.current || covered || index < 0) return;
    if (startId !== undefined && !items.some(({ id }) => id === startId)) return;
    answered.current = focusNonce;
    target.current?.focus();
  });

  const endIsNear = to >= geometry.lineCount;
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked once for each length
  useEffect(() => {
    if (endIsNear && items.length > 0) onNeedMore?.();
  }, [endIsNear, items.length]);

  const select = (handler: ((event: ListEvent) => void) | undefined) =>
    handler && focused ? () => handler({ ...spot, id: focused.id }) : undefined;

  return (
    <FocusView
      ref={target}
      focusable={!covered && index >= 0}
      hasTVPreferredFocus={props.hasTVPreferredFocus}
      onMove={move}
      onFocus={() => setHasFocus(true)}
      onBlur={() => setHasFocus(false)}
      onPress={select(props.onItemSelect)}
      onLongPress={select(props.onItemLongSelect)}
      style={[styles.view, props.style]}
      testID={props.testID}
    >
      <View
        style={StyleSheet.absoluteFill}
        onLayout={({ nativeEvent: { layout } }) => {
          const size = horizontal ? layout.width : layout.height;
          if (size > 0) setViewSize(size); // a hidden page has none, and keeps its place
        }}
        {...onWheel((by) => {
          const to = clampOffset(offset + by, geometry);
          setScrolled({ to, glides: true, drawsMore: true });
          props.onScroll?.(linesAround(to, geometry, false).from * columns);
        })}
      >
        <View
          style={[
            styles.strip,
            scrolled.glides && styles.gliding,
            { transform: [horizontal ? { translateX: -offset } : { translateY: -offset }] },
          ]}
        >
          {items.slice(from * columns, to * columns).map((item, i) => {
            const at = from * columns + i;
            return (
              <Cell
                key={item.id}
                item={item}
                index={at}
                focused={hasFocus && at === index}
                target={at === index ? spot.target : 0}
                start={inset + Math.floor(at / columns) * lineSize}
                size={lineSize}
                column={at % columns}
                columns={columns}
                horizontal={horizontal}
                drawItem={props.drawItem}
                onPoint={point}
              />
            );
          })}
        </View>
      </View>
    </FocusView>
  );
}

type Scrolled = {
  to: number;
  glides: boolean;
  /** Than what is in sight. Not at once, and not while a held key leaps over it. */
  drawsMore: boolean;
};

const REST_MS = 150;

const EXIT = { up: 'onExitUp', down: 'onExitDown', left: 'onExitLeft', right: 'onExitRight' } as const;

type CellProps<Item extends ListItem> = Pick<FocusListProps<Item>, 'drawItem'> & {
  item: Item;
  index: number;
  focused: boolean;
  target: number;
  start: number;
  size: number;
  column: number;
  columns: number;
  horizontal: boolean;
  onPoint: (spot: Spot) => void;
};

const Cell = memo(function Cell<Item extends ListItem>(props: CellProps<Item>) {
  const { item, index, focused, target, start, size, column, columns, horizontal, drawItem, onPoint } = props;
  const across = { start: `${(100 * column) / columns}%`, size: `${100 / columns}%` } as const;
  return (
    <View
      style={[
        styles.cell,
        focused && styles.focusedCell,
        horizontal
          ? { left: start, width: size, top: across.start, height: across.size }
          : { top: start, height: size, left: across.start, width: across.size },
      ]}
      aria-selected={focused}
      // Before the click, which then selects what it points at.
      onPointerDown={(event) => !item.isHeading && onPoint({ index, target: targetAt(event) })}
    >
      {drawItem(item, focused, target)}
    </View>
  );
}) as <Item extends ListItem>(props: CellProps<Item>) => ReactNode;

/** Marks what a row draws for one of its further targets, so that a click finds it. */
export const asTarget = (target: number) => ({ dataSet: { target } });

const targetAt = ({ target }: { target: unknown }) =>
  Number((target as Element).closest<HTMLElement>('[data-target]')?.dataset.target ?? 0);

/** Known to the browser's view only. */
const onWheel = (scroll: (by: number) => void) => ({
  onWheel: ({ deltaX, deltaY }: WheelEvent) => scroll(Math.abs(deltaX) > Math.abs(deltaY) ? deltaX : deltaY),
});

const styles = StyleSheet.create({
  view: { overflow: 'hidden' },
  strip: StyleSheet.absoluteFill,
  gliding: transition('transform', 180, 'cubic-bezier(0.25, 0.8, 0.35, 1)'),
  cell: { position: 'absolute' },
  /** Over its neighbours, which it may outgrow. */
  focusedCell: { zIndex: 1 },
});
