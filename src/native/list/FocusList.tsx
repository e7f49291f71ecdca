import { memo, type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { type StyleProp, StyleSheet, useWindowDimensions, View, type ViewStyle } from 'react-native';
import { FocusView } from '../focus/FocusView';
import type { Direction, FocusViewRef } from '../focus/types';
import { heldStep, indexAfter, keptIndex, type ListFocus } from './listFocus';
import { clampOffset, linesAround, offsetShowing } from './listWindow';

export type ListEvent = { id: string; index: number };

/** 0 asks for nothing; each new value asks once, even if its item only arrives later. */
export type FocusRequest = number | { value: number; targetId?: string };

export type FocusListProps<Item extends { id: string }> = {
  items: readonly Item[];
  horizontal?: boolean;
  columns?: number;
  /** From the start of one line to that of the next, px. */
  lineSize: number;
  /** Room before the first line and after the last, px. */
  inset?: number;
  /** Drawn again only for a new item or when the focus comes or goes, so it must not change itself. */
  drawItem: (item: Item, focused: boolean) => ReactNode;
  /** Something lies over the list: it neither takes nor keeps the focus. */
  covered?: boolean;
  hasTVPreferredFocus?: boolean;
  focusNonce?: FocusRequest;
  /** Each time that focus comes to an item, also when it comes back to the same. */
  onItemFocus?: (event: ListEvent) => void;
  onItemSelect?: (event: ListEvent) => void;
  onItemLongSelect?: (event: ListEvent) => void;
  /** Without a handler the focus simply leaves in that direction. */
  onExitUp?: () => void;
  onExitDown?: () => void;
  onExitLeft?: () => void;
  onExitRight?: () => void;
  /** The end of the items comes into reach. */
  onNeedMore?: () => void;
  style?: StyleProp<ViewStyle>;
  testID?: string;
};

/**
 * The engine under every list, rail and grid of the TV: one focus target to the page around it, a focus
 * of its own inside, and only a window of its items drawn.
 */
export function FocusList<Item extends { id: string }>(props: FocusListProps<Item>) {
  const { items, horizontal = false, columns = 1, lineSize, inset = 0, covered = false } = props;
  const window = useWindowDimensions();
  const [measuredSize, setViewSize] = useState<number | null>(null);
  const [focus, setFocus] = useState<ListFocus>({ id: null, index: 0 });
  const [hasFocus, setHasFocus] = useState(false);
  const [scrolledTo, setScrolledTo] = useState(0);
  const heldRepeats = useRef(0);
  const target = useRef<FocusViewRef>(null);

  const index = keptIndex(items, focus);
  const focused = items[index];
  const shape = { count: items.length, columns, horizontal };
  const geometry = {
    lineCount: Math.ceil(items.length / columns),
    lineSize,
    viewSize: measuredSize ?? (horizontal ? window.width : window.height),
    inset,
  };
  const offset = clampOffset(scrolledTo, geometry);
  const { from, to } = linesAround(offset, geometry);

  const goTo = (next: number) => {
    setFocus({ id: items[next]!.id, index: next });
    setScrolledTo(offsetShowing(Math.floor(next / columns), offset, geometry));
  };

  const move = (direction: Direction, repeat: boolean) => {
    heldRepeats.current = repeat ? heldRepeats.current + 1 : 0;
    const next = index < 0 ? null : indexAfter(index, direction, shape, heldStep(heldRepeats.current, shape));
    if (next !== null) {
      goTo(next);
      return true;
    }
    const exit = {
      up: props.onExitUp,
      down: props.onExitDown,
      left: props.onExitLeft,
      right: props.onExitRight,
    }[direction];
    exit?.();
    return exit !== undefined;
  };

  const { onItemFocus, onNeedMore } = props;
  const reportFocus = useRef(onItemFocus);
  reportFocus.current = onItemFocus;
  const focusedId = focused?.id;
  // biome-ignore lint/correctness/useExhaustiveDependencies: an item that only changes its place is the same focus
  useLayoutEffect(() => {
    if (hasFocus && focusedId !== undefined) reportFocus.current?.({ id: focusedId, index });
  }, [hasFocus, focusedId]);

  const request = typeof props.focusNonce === 'object' ? props.focusNonce : { value: props.focusNonce ?? 0 };
  const answered = useRef(0);
  useEffect(() => {
    if (request.value === 0 || request.value === answered.current || covered) return;
    const wanted =
      request.targetId === undefined ? index : items.findIndex(({ id }) => id === request.targetId);
    if (wanted < 0) return;
    answered.current = request.value;
    goTo(wanted);
    target.current?.focus();
  });

  const endIsNear = to >= geometry.lineCount;
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked once for each length
  useEffect(() => {
    if (endIsNear && items.length > 0) onNeedMore?.();
  }, [endIsNear, items.length]);

  const select = (handler: ((event: ListEvent) => void) | undefined) =>
    handler && (() => focused && handler({ id: focused.id, index }));

  return (
    <FocusView
      ref={target}
      focusable={!covered && items.length > 0}
      hasTVPreferredFocus={props.hasTVPreferredFocus}
      scrollsItself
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
        onLayout={({ nativeEvent: { layout } }) => setViewSize(horizontal ? layout.width : layout.height)}
        {...wheelScroll((by) => setScrolledTo(clampOffset(offset + by, geometry)))}
      >
        <View
          style={[
            styles.strip,
            GLIDE,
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
                start={inset + Math.floor(at / columns) * lineSize}
                horizontal={horizontal}
                across={at % columns}
                columns={columns}
                drawItem={props.drawItem}
                onPoint={goTo}
              />
            );
          })}
        </View>
      </View>
    </FocusView>
  );
}

type CellProps<Item> = {
  item: Item;
  index: number;
  focused: boolean;
  start: number;
  across: number;
  columns: number;
  horizontal: boolean;
  drawItem: (item: Item, focused: boolean) => ReactNode;
  onPoint: (index: number) => void;
};
