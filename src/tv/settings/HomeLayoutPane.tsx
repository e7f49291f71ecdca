import { useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { DEFAULT_SHELVES, type LayoutEntry, layoutRows, moved } from '@/data/home/homeLayout';
import { useHomeShelves } from '@/data/home/homeShelves';
import { usePreferencesEditor } from '@/data/usePreferencesEditor';
import { asTarget, FocusList } from '@/native/list/FocusList';
import { CheckIcon } from '@/tv/ui/icons';
import { TvButton } from '@/tv/ui/TvButton';
import { text, theme } from '@/tv/ui/theme';
import { PaneSection, paneStyles } from './Pane';

const ROW = 38;
const NO_SHELVES: [] = [];

/** The order of home's shelves, and which of them show. */
export function HomeLayoutPane() {
  const { t } = useTranslation();
  const { preferences, save, feedbackKey } = usePreferencesEditor();
  const { data: home, isLoading } = useHomeShelves(false);
  const [rows, setRows] = useState<LayoutEntry[] | null>(null);
  const shelves = home?.shelves ?? NO_SHELVES;
  if (!rows && preferences && !isLoading) setRows(layoutRows(preferences.homeLayout, shelves));

  const change = async (next: LayoutEntry[], layout: LayoutEntry[] | null) => {
    setRows(next);
    if (await save(() => ({ homeLayout: layout })))
      void queryClient.invalidateQueries({ queryKey: keys.home });
  };
  // By their place: after a move the focus stays where it is, on the other shelf.
  const items = useMemo(() => {
    const labelOf = (shelfId: string) => {
      const key = shelves.find(({ id }) => id === shelfId)?.titleKey || DEFAULT_SHELVES[shelfId];
      return key ? t(key, { defaultValue: shelfId }) : shelfId;
    };
    return (rows ?? []).map((row, i, all) => ({
      ...row,
      id: `${i}`,
      targets: 3,
      label: labelOf(row.shelfId),
      isFirst: i === 0,
      isLast: i === all.length - 1,
    }));
  }, [rows, shelves, t]);
  if (!rows) {
    return (
      <PaneSection title={t('settings.homeLayoutTitle')}>
        <Text style={paneStyles.info}>{t('common.loading')}</Text>
      </PaneSection>
    );
  }
  return (
    <>
      <PaneSection title={t('settings.homeLayoutTitle')} footer={t(feedbackKey ?? 'settings.homeLayoutHint')}>
        <FocusList
          items={items}
          lineSize={ROW}
          drawItem={drawRow}
          onItemSelect={({ index, target }) => {
            const { shelfId, hidden } = rows[index]!;
            const next =
              target === 0
                ? rows.with(index, { shelfId, hidden: !hidden })
                : moved(rows, index, target === 1 ? -1 : 1);
            if (next) void change(next, next);
          }}
          style={{ height: ROW * items.length }}
          testID="home-layout"
        />
      </PaneSection>
      <View style={paneStyles.section}>
        <TvButton
          kind="ghost"
          size="compact"
          label={t('settings.homeLayoutReset')}
          onSelect={() => void change(layoutRows(null, shelves), null)}
        />
      </View>
    </>
  );
}

type Row = LayoutEntry & { id: string; label: string; isFirst: boolean; isLast: boolean };

function drawRow({ id, label, hidden, isFirst, isLast }: Row, focused: boolean, target: number) {
  const isOn = (part: number) => focused && target === part;
  const arrow = (part: number, sign: string, isOff: boolean) => (
    <View {...asTarget(part)} style={[styles.arrow, isOn(part) && styles.focused, isOff && styles.dim]}>
      <Text style={[text.small, isOn(part) && styles.ink]}>{sign}</Text>
    </View>
  );
  return (
    <View style={styles.row}>
      <View style={[styles.name, isOn(0) && styles.focused]}>
        <Text style={[styles.number, isOn(0) && styles.ink]}>{Number(id) + 1}</Text>
        <Text numberOfLines={1} style={[styles.label, hidden && styles.dim, isOn(0) && styles.ink]}>
          {label}
        </Text>
        {!hidden && <CheckIcon size={14} color={isOn(0) ? theme.colors.focusInk : theme.colors.accent} />}
      </View>
      {arrow(1, '▲', isFirst)}
      {arrow(2, '▼', isLast)}
    </View>
  );
}

const { colors, radius } = theme;

const styles = StyleSheet.create({
  row: { height: ROW - 4, flexDirection: 'row', gap: 4 },
  name: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 10,
    borderRadius: radius.sm,
  },
  number: { ...text.figures, width: 20, color: colors.textSecondary },
  label: { ...text.body, flex: 1 },
  arrow: { width: 44, alignItems: 'center', justifyContent: 'center', borderRadius: radius.sm },
  focused: { backgroundColor: colors.focusRing },
  ink: { color: colors.focusInk, opacity: 1 },
  dim: { opacity: 0.4 },
});
