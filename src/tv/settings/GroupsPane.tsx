/*
 * Lets the user pick a playlist and a kind of group, and then pin or hide each group of it. The
 * two choices are local state; the settings come from `useGroupSettings`, which gets the playlist
 * and the categories of that kind. Those categories belong to the playlist that the catalog store
 * has loaded, so the list is drawn for that one alone and any other gets a note. A press in the
 * list arrives as a row index and a target number, which are turned into a call of `toggle`.
 */
import { memo, useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { useCatalogStore } from '@/data/catalog/catalogStore';
import { usePlaylists } from '@/data/playlists';
import {
  GROUP_KINDS,
  type GroupKind,
  type GroupSetting,
  useGroupSettings,
} from '@/data/settings/groupSettings';
import { asTarget, FocusList } from '@/native/list/FocusList';
import { text, theme, tvMetrics } from '@/tv/ui/theme';
import { Choice, PaneSection, paneStyles } from './Pane';
import { OwnSettingsWait } from './PaneWait';

/**
 * The height of a line in the list. The row itself is 2 lower, 44, which leaves the gap between
 * rows.
 */
const ROW = 46;

/** Pins groups before the others, and hides those that nobody needs, on all devices. */
export function GroupsPane() {
  const { t } = useTranslation();
  const { data: playlists } = usePlaylists();
  const loadedId = useCatalogStore((state) => state.playlistId);
  const categories = useCatalogStore((state) => state.indexes.categoriesByKind);
  const [chosenId, setChosenId] = useState<string | null>(null);
  const [kind, setKind] = useState<GroupKind>('live');
  // The user's choice comes first, then the loaded playlist if it is still in the list, then the
  // first one. With playlists a and b and b loaded, b is shown; if the loaded id is in neither, a
  // is. It is null only while there are no playlists.
  const playlistId =
    chosenId ?? playlists?.find(({ id }) => id === loadedId)?.id ?? playlists?.[0]?.id ?? null;
  const { isReady, feedbackKey, settings, toggle, ...editor } = useGroupSettings(
    playlistId,
    categories[kind],
  );
  // Two targets per row, 0 for pinning and 1 for hiding. The memo keeps the same array until the
  // settings change, so moving through the pane doesn't hand the list new items.
  const rows = useMemo(() => settings.map((setting) => ({ ...setting, targets: 2 })), [settings]);

  // This and the next return have to stay below all hooks, since React needs the same hooks in the
  // same order on every render.
  if (!isReady || !playlists) return <OwnSettingsWait title={t('settings.groupsTitle')} of={editor} />;
  if (playlists.length === 0) {
    return (
      <PaneSection title={t('settings.groupsTitle')}>
        <Text style={paneStyles.info}>{t('settings.groupsEmpty')}</Text>
      </PaneSection>
    );
  }
  // Tells which note to show when there is no list: a loaded playlist without groups is empty, any
  // other one has to be made active first.
  const isLoaded = playlistId === loadedId;
  // The list is keyed by `kind`, so a change of kind mounts a new one and no focus position is
  // carried over to other groups.
  return (
    <View style={styles.pane}>
      {playlists.length > 1 && (
        <Choice
          options={playlists.map(({ id, name }) => ({ value: id, label: name }))}
          value={playlistId!}
          onChoose={setChosenId}
        />
      )}
      <Choice
        options={GROUP_KINDS.map((value) => ({ value, label: t(`settings.groupsTab_${value}`) }))}
        value={kind}
        onChoose={setKind}
      />
      {isLoaded && rows.length > 0 ? (
        <FocusList
          key={kind}
          items={rows}
          lineSize={ROW}
          drawItem={drawGroup}
          onItemSelect={({ index, target }) =>
            toggle(target === 0 ? 'pinnedGroups' : 'hiddenGroups', rows[index]!.group)
          }
          style={styles.list}
          testID="group-settings"
        />
      ) : (
        <Text style={[paneStyles.info, styles.list]}>
          {t(isLoaded ? 'settings.groupsEmpty' : 'settings.groupsActiveOnly')}
        </Text>
      )}
      <Text style={paneStyles.footer}>{t(feedbackKey ?? 'settings.groupsNote')}</Text>
    </View>
  );
}

/**
 * Lives outside the component and so stays the same function on every render. A row without the
 * focus gets null and not the target number, so its props don't change when the focus moves
 * elsewhere and `memo` can skip it.
 */
const drawGroup = ({ group, isPinned, isHidden }: GroupSetting, focused: boolean, target: number) => (
  <GroupSettingRow
    group={group}
    isPinned={isPinned}
    isHidden={isHidden}
    focusedPart={focused ? target : null}
  />
);

type GroupSettingRowProps = Omit<GroupSetting, 'id'> & { focusedPart: number | null };

const GroupSettingRow = memo(function GroupSettingRow({
  group,
  isPinned,
  isHidden,
  focusedPart,
}: GroupSettingRowProps) {
  const { t } = useTranslation();
  // A hidden group is dimmed to half, except while it has the focus, so that it can be read before
  // it is changed.
  const isHot = focusedPart !== null;
  // Draws one of the two buttons. `part` must match the numbers in `onItemSelect`. The focus
  // styles come last in the arrays and win over `color`, so a pinned group's button still shows
  // the focus.
  const toggle = (part: number, labelKey: string, color: string | null) => (
    <View
      {...asTarget(part)}
      style={[styles.toggle, color && { borderColor: color }, focusedPart === part && styles.focused]}
    >
      <Text style={[styles.toggleText, color && { color }, focusedPart === part && styles.ink]}>
        {t(labelKey)}
      </Text>
    </View>
  );
  return (
    <View style={[styles.row, isHot && styles.hot, isHidden && !isHot && styles.dim]}>
      <View style={styles.names}>
        <Text numberOfLines={1} style={text.strong}>
          {group.name}
        </Text>
        {group.count !== undefined && <Text style={text.caption}>{t('settings.groupsItems', group)}</Text>}
      </View>
      {toggle(0, isPinned ? 'settings.groupsPinned' : 'settings.groupsPin', isPinned ? colors.accent : null)}
      {toggle(1, isHidden ? 'settings.groupsHidden' : 'settings.groupsHide', isHidden ? colors.danger : null)}
    </View>
  );
});

const { colors, radius } = theme;

const styles = StyleSheet.create({
  pane: { flex: 1, maxWidth: 620, gap: theme.spacing.sm, paddingBottom: tvMetrics.overscanY },
  list: { flex: 1 },
  row: {
    height: ROW - 2,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 10,
    borderRadius: radius.sm,
  },
  hot: { backgroundColor: colors.surfaceRaised },
  dim: { opacity: 0.5 },
  names: { flex: 1 },
  toggle: {
    minWidth: 70,
    height: 28,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 10,
    borderWidth: 1,
    borderColor: colors.outline,
    borderRadius: radius.pill,
  },
  toggleText: { ...text.caption, fontWeight: '700' },
  focused: { borderColor: colors.focusRing, backgroundColor: colors.focusRing },
  ink: { color: colors.focusInk },
});
