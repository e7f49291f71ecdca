import type { ReactNode } from 'react';
import { View } from 'react-native';
import { shownWhole } from '@/native/focus/scrollIntoSight';
import { FocusList, type FocusListProps } from '@/native/list/FocusList';
import type { ListItem } from '@/native/list/listFocus';
import { SectionHeader } from './SectionHeader';
import { theme, tvMetrics } from './theme';

export type RailProps<Item extends ListItem> = Omit<
  FocusListProps<Item>,
  'horizontal' | 'columns' | 'inset' | 'style'
> & {
  title?: string;
  count?: number | string;
  /** At the right end of the title. */
  mark?: ReactNode;
  height: number;
  /** Where the first item begins. */
  inset?: number;
};

/** A titled row of anything. Without items there is none, not even a title. */
export function Rail<Item extends ListItem>(props: RailProps<Item>) {
  const { title, count, mark, height, inset = tvMetrics.contentLeft, ...list } = props;
  if (list.items.length === 0) return null;
  const listLeft = Math.min(tvMetrics.navCollapsedWidth, Math.max(0, inset - 10));
  return (
    <View {...shownWhole} style={{ marginBottom: theme.spacing.md }}>
      {title && (
        <View style={{ marginLeft: inset, marginRight: tvMetrics.overscanX }}>
          <SectionHeader title={title} count={count} mark={mark} />
        </View>
      )}
      <FocusList
        {...list}
        horizontal
        inset={inset - listLeft}
        endInset={tvMetrics.overscanX}
        // A focused card grows over the edges.
        style={{ marginLeft: listLeft, height, overflow: 'visible' }}
      />
    </View>
  );
}
