/*
 * Lists the categories and tells the page which one has the focus and which one was picked. Moving
 * through the rows calls `onFocus`; selecting a row or leaving to the right calls `onPick`. Which
 * category is open, and whether the panel is, belongs to the parent; the panel itself remembers
 * just the focused id.
 */
import { memo, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet } from 'react-native';
import { ALL, CONTINUE, FAVORITES, type ListId, type TitleCategory } from '@/data/browse/titleLists';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import { FocusList } from '@/native/list/FocusList';
import { PlaylistSwitch } from '@/tv/shell/PlaylistSwitch';
import { GroupRow, OpenGroup } from '@/tv/ui/GroupRow';
import { listHeight, tvMetrics } from '@/tv/ui/theme';

type CategoryPanelProps = {
  categories: readonly TitleCategory[];
  openId: ListId;
  isOpen: boolean;
  covered: boolean;
  onFocus: (category: TitleCategory) => void;
  onPick: (category: TitleCategory) => void;
};

export const CategoryPanel = memo(function CategoryPanel(props: CategoryPanelProps) {
  const { categories, openId, isOpen, covered, onFocus, onPick } = props;
  const { t } = useTranslation();
  // A ref, since a move of the focus needn't redraw the panel. It starts with the open list, so
  // leaving to the right before any move picks that one again.
  const focusedId = useRef(openId);
  const pick = (wanted: ListId) => {
    // Looked up by id in the present categories: if the remembered one has gone in the meantime,
    // nothing is picked.
    const category = categories.find(({ id }) => id === wanted);
    if (category) onPick(category);
  };
  // A closed panel counts as covered and doesn't ask for the focus. If the open id is no longer
  // among the categories, the list starts at `ALL` instead.
  return (
    <TVFocusGuideView trapFocusUp trapFocusDown autoFocus style={styles.panel}>
      <PlaylistSwitch caption={t('tv.grid.categories')} />
      <OpenGroup value={openId}>
        <FocusList
          items={categories}
          lineSize={tvMetrics.categoryRowHeight}
          drawItem={drawCategory}
          covered={covered || !isOpen}
          hasTVPreferredFocus={isOpen}
          startId={categories.some(({ id }) => id === openId) ? openId : ALL}
          onItemFocus={({ id, index }) => {
            // Kept for leaving to the right, where the handler is given no row.
            focusedId.current = id;
            onFocus(categories[index]!);
          }}
          onItemSelect={({ id }) => pick(id)}
          onExitRight={() => pick(focusedId.current)}
          style={styles.list}
          testID="categories"
        />
      </OpenGroup>
    </TVFocusGuideView>
  );
});

/**
 * Outside the component, so that the list gets the same function on every render.
 */
const drawCategory = (category: TitleCategory, focused: boolean) => (
  <CategoryRow category={category} focused={focused} />
);

function CategoryRow({ category, focused }: { category: TitleCategory; focused: boolean }) {
  const name = useListName()(category.id, category.name);
  return <GroupRow group={category} name={name} focused={focused} />;
}

export function useListName() {
  const { t } = useTranslation();
  // Only a missing name falls back to a fixed label; an empty one would be kept.
  return (id: ListId, categoryName: string | null) => categoryName ?? t(FIXED_NAMES[id] ?? '');
}

const FIXED_NAMES: Record<ListId, string> = {
  [ALL]: 'tv.grid.all',
  [FAVORITES]: 'tv.grid.favorites',
  [CONTINUE]: 'tv.grid.history',
};

const styles = StyleSheet.create({
  panel: { flex: 1, paddingTop: tvMetrics.overscanY, paddingHorizontal: 14 },
  list: { height: listHeight(tvMetrics.categoryRowHeight) },
});
