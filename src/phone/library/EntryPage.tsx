/*
 * Lays out a page of kept entries: a header, and below it either the list, which can be pulled to
 * refresh, or NoEntries when there are no items. The caller brings the items, their sizes and how
 * to draw them, along with the query they come from.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useClosingRows } from '@/data/library/closingRows';
import { ScrollList, type ScrollListProps } from '@/native/list/ScrollList';
import type { ScrollItem } from '@/native/list/scrollLayout';
import { Refreshable } from '@/phone/shell/Refreshable';
import { PageHeader } from '@/phone/ui/PageHeader';
import { colors } from '@/phone/ui/theme';
import { NoEntries } from './NoEntries';

type EntryPageProps<Item extends ScrollItem> = Pick<
  ScrollListProps<Item>,
  'items' | 'sizeOf' | 'drawItem'
> & {
  title: string;
  of: {
    isPending: boolean;
    error: unknown;
    /**
     * Pulling to refresh passes throwOnError, so that a failed request rejects instead of
     * resolving as if all went well.
     */
    refetch: (how?: { throwOnError: boolean }) => Promise<unknown>;
  };
  icon: ReactNode;
  /** What it says when there is nothing in it, and its title where that differs. */
  empty: string;
  emptyTitle?: string;
};

/** A page that lists what the user keeps. */
export function EntryPage<Item extends ScrollItem>(props: EntryPageProps<Item>) {
  // What is left in `list` is just what ScrollList needs: items, sizeOf and drawItem.
  const { title, of, icon, empty, emptyTitle = title, ...list } = props;
  const { bottom } = useSafeAreaInsets();
  // Called for an empty list too, as a hook can't depend on which branch is drawn.
  useClosingRows(list.items);
  return (
    <View style={styles.page}>
      <PageHeader title={title} />
      {list.items.length > 0 ? (
        <Refreshable refresh={() => of.refetch({ throwOnError: true })}>
          <ScrollList {...list} inset={bottom} label={title} />
        </Refreshable>
      ) : (
        <NoEntries of={of} icon={icon} title={emptyTitle} empty={empty} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: colors.bg } });
