import {
  type CSSProperties,
  type FocusEvent,
  type ReactNode,
  useContext,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { holdPictures } from '../calmPictures';
import { onNextFrame } from '../frames';
import { KeptPlace, type Place, ScrollCell } from './ScrollCell';
import { ACROSS, DOWN } from './scrollAxis';
import {
  drawnUntil,
  firstAfter,
  indexOfMark,
  layOut,
  lineAt,
  type Mark,
  type ScrollItem,
} from './scrollLayout';
import { useMeasured } from './useMeasured';

export type ScrollListProps<Item extends ScrollItem> = {
  items: readonly Item[];
  /** px along the axis that scrolls; null for what is measured when drawn. Has to stay the same function. */
  sizeOf: (item: Item) => number | null;
  /** Has to stay the same function while it draws the same. */
  drawItem: (item: Item) => ReactNode;
  horizontal?: boolean;
  columns?: number;
  /** Room before the first item and after the last, px. */
  inset?: number;
  /** Room on both sides of the items, px. */
  margin?: number;
  /** Scrolls along before the items, from edge to edge. */
  head?: ReactNode;
  /** Where the list opens. The item has to be there by then. */
  startId?: string;
  /** These items, the last one not included, have come to rest in sight: now ask for what they show. */
  onRest?: (from: number, to: number) => void;
  /** The end comes into reach. */
  onNeedMore?: () => void;
  style?: CSSProperties;
  label?: string;
};

/** Views drawn before and after the one in sight. */
const SPARE_VIEWS = 1;
/** Until it has been measured. */
const USUAL_SIZE = 100;
/** Between two events of a fling, px. */
const FLING_STEP = 25;
const CALM_MS = 120;
const REST_MS = 150;

/**
 * A list for fingers, however long: the browser scrolls, and only a window of the items exists. Items that come
 * or grow before those in sight don't move them. Another group of items is another list: give it a `key`.
 */
export function ScrollList<Item extends ScrollItem>(props: ScrollListProps<Item>) {
  const { items, sizeOf, columns = 1, horizontal = false, inset = 0, margin = 0, onRest, onNeedMore } = props;
  const axis = horizontal ? ACROSS : DOWN;
  const view = useRef<HTMLDivElement>(null);
  const latestLook = useRef(() => {});
  const { sizes, measure } = useMeasured(axis.size, (name) => name === VIEW && latestLook.current());
  const { starts, columnOf } = useMemo(() => {
    const size = (item: Item) => sizeOf(item) ?? sizes.get(item.id) ?? USUAL_SIZE;
    return layOut(items, size, columns, inset + (sizes.get(HEAD) ?? 0));
  }, [items, sizeOf, columns, inset, sizes]);

  const kept = useContext(KeptPlace);
  const [place] = useState(() => {
    const start = items.findIndex(({ id }) => id === props.startId);
    return kept ?? { offset: starts[start] ?? 0 };
  });
  const [shown, setShown] = useState(() => ({ offset: place.offset, size: window[axis.screen] }));

  // What is in sight shows without waiting for the rest.
  const [spareViews, setSpareViews] = useState(0);
  useEffect(() => onNextFrame(() => setSpareViews(SPARE_VIEWS)), []);
  const from = lineAt(starts, shown.offset - spareViews * shown.size);
  const to = drawnUntil(starts, shown.offset + (1 + spareViews) * shown.size);
  const drawn = Array.from({ length: to - from }, (_, i) => from + i);
  // What has the focus stays drawn, and in its order, or a keyboard and a screen reader begin at the top again.
  const focused = useRef<Mark | null>(null);
  const held = focused.current ? indexOfMark(items, focused.current) : -1;
  if (held >= 0 && held < from) drawn.unshift(held);
  if (held >= to) drawn.push(held);

  const markAt = (index: number): Mark | null =>
    items[index] ? { id: items[index].id, index, start: starts[index]! } : null;
  const atEdge = useRef<Mark | null>(null);
  const look = () => {
    if (!view.current) return; // Safari still tells the size of what has just gone
    const { [axis.offset]: offset, [axis.extent]: size } = view.current;
    if (size === 0) return; // a hidden page keeps its place
    if (Math.abs(offset - place.offset) > FLING_STEP) holdPictures(CALM_MS);
    place.offset = offset;
    atEdge.current = offset > starts[0]! ? markAt(lineAt(starts, offset)) : null;
    if (Math.abs(offset - shown.offset) > size / 10 || size !== shown.size) setShown({ offset, size });
  };
  useLayoutEffect(() => {
    latestLook.current = look;
  });

  useLayoutEffect(() => {
    view.current![axis.offset] = place.offset;
    return measure(view.current);
  }, [axis, place, measure]);
  useLayoutEffect(() => {
    const mark = atEdge.current;
    const index = mark ? indexOfMark(items, mark) : -1;
    if (index >= 0 && starts[index] !== mark!.start)
      view.current![axis.offset] += starts[index]! - mark!.start;
    latestLook.current();
  }, [items, starts, axis]);

  useEffect(() => {
    if (!onRest) return;
    const rest = setTimeout(
      () => onRest(lineAt(starts, shown.offset), firstAfter(starts, shown.offset + shown.size)),
      REST_MS,
    );
    return () => clearTimeout(rest);
  }, [shown, starts, onRest]);
  const endAt = to === items.length ? items.length : 0;
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked once for each length
  useEffect(() => {
    if (endAt > 0) onNeedMore?.();
  }, [endAt]);

  const [keptPlaces] = useState(() => new Map<string, Place>());
  const placeIn = (id: string) => {
    const known = keptPlaces.get(id) ?? { offset: 0 };
    keptPlaces.set(id, known);
    return known;
  };

  const cells = useRef<HTMLUListElement>(null);
  const noteFocus = ({ target }: FocusEvent<HTMLElement>) => {
    const cell = [...cells.current!.children].findIndex((child) => child.contains(target));
    focused.current = markAt(drawn[cell]!);
  };

  return (
    <div
      ref={view}
      data-id={VIEW}
      onScroll={({ target }) => target === view.current && look()}
      style={{ ...(horizontal ? RAIL : COLUMN), ...props.style }}
    >
      <div
        style={{ position: 'relative', [axis.size]: starts[items.length]! + inset, [axis.crossSize]: '100%' }}
      >
        {props.head && (
          <div ref={measure} data-id={HEAD}>
            {props.head}
          </div>
        )}
        <ul
          ref={cells}
          aria-label={props.label}
          onFocus={noteFocus}
          onBlur={() => {
            focused.current = null;
          }}
          style={{ ...ITEMS, [axis.start]: 0, [axis.crossStart]: margin, [axis.crossEnd]: margin }}
        >
          {drawn.map((index) => {
            const item = items[index]!;
            return (
              <ScrollCell
                key={item.id}
                item={item}
                place={horizontal ? null : placeIn(item.id)}
                index={index}
                count={items.length}
                axis={axis}
                start={starts[index]!}
                size={sizeOf(item)}
                column={columnOf[index]!}
                columns={item.isHeading ? 1 : columns}
                measure={measure}
                draw={props.drawItem}
              />
            );
          })}
        </ul>
      </div>
    </div>
  );
}

const HEAD = 'the head';
const VIEW = 'the view';

/** The browser's own anchoring would fight with ours. */
const BOX: CSSProperties = { position: 'relative', overflowAnchor: 'none', scrollbarWidth: 'none' };
const ITEMS: CSSProperties = { position: 'absolute', margin: 0, padding: 0, listStyle: 'none' };
const COLUMN: CSSProperties = { ...BOX, flex: 1, minHeight: 0, overflowX: 'hidden', overflowY: 'auto' };
const RAIL: CSSProperties = { ...BOX, overflowX: 'auto', overflowY: 'hidden' };
