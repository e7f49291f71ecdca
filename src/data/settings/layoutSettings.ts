/*
 * Edits a local copy of the shelf layout, filled once from the preferences and home's shelves.
 * Toggling, moving and resetting all go through `change`, which shows the new rows at once, saves
 * them, and has home fetched again only if that worked.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { recordAction } from '@/app/diagnostics';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { DEFAULT_SHELVES, type LayoutEntry, layoutRows, moved } from '@/data/home/homeLayout';
import { useHomeShelves } from '@/data/home/homeShelves';
import { usePreferencesEditor } from './usePreferencesEditor';

/** The order of home's shelves, and which of them show. `rows` is null until they are known. */
export function useHomeLayout(first?: readonly string[]) {
  const { t } = useTranslation();
  const { preferences, save, ...editor } = usePreferencesEditor();
  const { data: home, isLoading } = useHomeShelves(false);
  const [rows, setRows] = useState<LayoutEntry[] | null>(null);
  const shelves = home?.shelves ?? [];
  // Set while rendering, so React renders again right away. It happens only while `rows` is null;
  // preferences that arrive later don't replace what is being edited.
  if (!rows && preferences && !isLoading) setRows(layoutRows(preferences.homeLayout, shelves, first));

  // `layout` is what gets stored, by default the rows shown. A reset passes null, which a default
  // value doesn't replace: the standard rows show, but null is saved.
  const change = async (name: string, next: LayoutEntry[] | null, layout = next) => {
    const label = `homeLayout:${name}`;
    recordAction(label, 'press');
    if (!next) return; // it is at the end already
    setRows(next);
    const isSaved = await save(() => ({ homeLayout: layout }));
    recordAction(label, isSaved ? 'ok' : 'err');
    if (isSaved) void queryClient.invalidateQueries({ queryKey: keys.home });
  };
  const labelOf = (shelfId: string) => {
    // An empty `titleKey` is passed over, too.
    const key = shelves.find(({ id }) => id === shelfId)?.titleKey || DEFAULT_SHELVES[shelfId];
    return key ? t(key, { defaultValue: shelfId }) : shelfId;
  };
  return {
    ...editor,
    rows: rows?.map((row) => ({ ...row, label: labelOf(row.shelfId) })),
    toggle: (index: number) => {
      const next = rows?.map((row, i) => (i === index ? { ...row, hidden: !row.hidden } : row));
      void change(`toggle#${index}`, next ?? null);
    },
    move: (index: number, by: -1 | 1) =>
      void change(`move${by < 0 ? 'Up' : 'Down'}#${index}`, rows && moved(rows, index, by)),
    reset: () => void change('reset', layoutRows(null, shelves, first), null),
  };
}
