import { createContext, memo, type ReactNode, type Ref } from 'react';
import type { ScrollAxis } from './scrollAxis';
import type { ScrollItem } from './scrollLayout';

type ScrollCellProps<Item> = {
  item: Item;
  place: Place | null;
  index: number;
  count: number;
  axis: ScrollAxis;
  start: number;
  size: number | null;
  column: number;
  columns: number;
  measure: Ref<HTMLLIElement>;
  draw: (item: Item) => ReactNode;
};

/** In `memo`, since a fling draws the list anew with each frame. */
export const ScrollCell = memo(function ScrollCell<Item extends ScrollItem>(props: ScrollCellProps<Item>) {
  const { item, axis, size, columns } = props;
  return (
    <li
      ref={size === null ? props.measure : null}
      data-id={item.id}
      aria-posinset={props.index + 1}
      aria-setsize={props.count}
      style={{
        ...CELL,
        [axis.start]: props.start,
        [axis.size]: size ?? undefined,
        [axis.crossStart]: `${(100 * props.column) / columns}%`,
        [axis.crossSize]: `${100 / columns}%`,
      }}
    >
      <KeptPlace value={props.place}>{props.draw(item)}</KeptPlace>
    </li>
  );
}) as <Item extends ScrollItem>(props: ScrollCellProps<Item>) => ReactNode;

export type Place = { offset: number };

/** Rails in a list are drawn anew when they come back into sight, and are where they were left. */
export const KeptPlace = createContext<Place | null>(null);

/** What can be pressed fills it: a button would else be as wide as its longest name, even beyond the edge. */
const CELL = { position: 'absolute', display: 'flex', flexDirection: 'column' } as const;
