import { createContext, memo, use, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { ALL, CONTINUE, FAVORITES, type ListId, type TitleCategory } from '@/data/browse/titleLists';
import { usePlaylists } from '@/data/playlists';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import { FocusList } from '@/native/list/FocusList';
import { MarqueeText } from '@/native/MarqueeText';
import { PlaylistSwitch } from '@/tv/shell/PlaylistSwitch';
import { text, theme, tvMetrics, tvType } from '@/tv/ui/theme';

type CategoryPanelProps = {
  categories: readonly TitleCategory[];
  openId: ListId;
  isOpen: boolean;
  covered: boolean;
  onFocus: (category: TitleCategory) => void;
  onPick: (category: TitleCategory) => void;
};

/** The list redraws a row only when it changes, so what all rows look at goes beside it. */
const OpenList = createContext<ListId>(ALL);

export const CategoryPanel = memo(function CategoryPanel(props: CategoryPanelProps) {
  const { categories, openId, isOpen, covered, onFocus, onPick } = props;
  const { t } = useTranslation();
  const { data: playlists = [] } = usePlaylists();
  const focusedId = useRef(openId);
  const pick = (wanted: ListId) => {
    const category = categories.find(({ id }) => id === wanted);
    if (category) onPick(category);
  };
  return (
    <TVFocusGuideView trapFocusUp trapFocusDown autoFocus style={styles.panel}>
      {playlists.length > 1 ? (
        <PlaylistSwitch />
      ) : (
        <Text style={styles.caption}>{t('tv.grid.categories')}</Text>
      )}
      <OpenList value={openId}>
        <FocusList
          items={categories}
          lineSize={tvMetrics.categoryRowHeight}
          endInset={tvMetrics.overscanY}
          drawItem={drawCategory}
          covered={covered || !isOpen}
          hasTVPreferredFocus={isOpen}
          startId={categories.some(({ id }) => id === openId) ? openId : ALL}
          onItemFocus={({ id, index }) => {
            focusedId.current = id;
            onFocus(categories[index]!);
          }}
          onItemSelect={({ id }) => pick(id)}
          onExitRight={() => pick(focusedId.current)}
          style={styles.list}
          testID="categories"
        />
      </OpenList>
    </TVFocusGuideView>
  );
});

const drawCategory = (category: TitleCategory, focused: boolean) => (
  <CategoryRow category={category} focused={focused} />
);

function CategoryRow({ category, focused }: { category: TitleCategory; focused: boolean }) {
  const name = useListName()(category.id, category.name);
  const isOpen = use(OpenList) === category.id;
  const ink = focused ? colors.focusInk : isOpen ? colors.accent : colors.textPrimary;
  return (
    <View style={[styles.place, category.startsSection && styles.section]}>
      <View style={[styles.row, focused && styles.focused]}>
        <View style={styles.name}>
          <MarqueeText text={name} active={focused} style={[styles.nameText, { color: ink }]} />
        </View>
        <Text style={[styles.count, focused && { color: colors.focusInk }]}>{category.count}</Text>
      </View>
    </View>
  );
}

export function useListName() {
  const { t } = useTranslation();
  return (id: ListId, categoryName: string | null) => categoryName ?? t(FIXED_NAMES[id] ?? '');
}

const FIXED_NAMES: Record<ListId, string> = {
  [ALL]: 'tv.grid.all',
  [FAVORITES]: 'tv.grid.favorites',
  [CONTINUE]: 'tv.grid.history',
};

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  panel: { flex: 1, paddingTop: tvMetrics.overscanY, paddingHorizontal: 14 },
  caption: { ...text.kicker, height: 28, paddingHorizontal: 10 },
  list: { flex: 1 },
  place: { flex: 1, justifyContent: 'center' },
  section: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.outline },
  row: {
    height: 36,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 10,
    borderRadius: theme.radius.sm,
  },
  focused: { backgroundColor: colors.focusRing },
  name: { flex: 1 },
  nameText: { ...text.body, fontWeight: '600' },
  count: { color: colors.textSecondary, fontFamily: fonts.mono, fontSize: tvType.caption },
});
