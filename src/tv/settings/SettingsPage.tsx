/*
 * Shows the list of sections beside the pane of the chosen one and moves the focus between them.
 * Selecting a row sets the chosen section, which picks the pane and marks the row. Two focus
 * guides note which side has the focus, and the Back key reads that note: from the pane it returns
 * to the list, and from the list it is left to others.
 */
import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { type SectionId, useSettingsSections } from '@/data/settings/sections';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import type { FocusGuideRef } from '@/native/focus/types';
import { FocusList } from '@/native/list/FocusList';
import { MarqueeText } from '@/native/MarqueeText';
import { registerBackHandler } from '@/tv/shell/backKeys';
import { ChevronRight } from '@/tv/ui/icons';
import { text, theme, tvMetrics } from '@/tv/ui/theme';
import { PANES } from './panes';

/** All settings: the sections on the left with what is set, and the one that was chosen on the right. */
export function SettingsPage({ section = 'account' }: { section?: SectionId }) {
  const { t } = useTranslation();
  // The `section` prop counts just for the first render; a later change of it doesn't switch the
  // pane.
  const [chosen, setChosen] = useState<SectionId>(section);
  // The mark is put into the row itself, because `drawRow` stands outside the component and sees
  // nothing but the row and whether it is focused.
  const rows = useSettingsSections().map((row) => ({ ...row, isChosen: row.id === chosen }));
  const hub = useRef<FocusGuideRef>(null);
  // A ref and not state: the Back handler is registered once and would keep seeing the first value
  // of a state. It starts as true because the list asks for the focus first.
  const isInHub = useRef(true);
  // The arrow hands back what `registerBackHandler` returns, which React runs as the cleanup on
  // unmount. Braces without a `return` would lose it.
  useEffect(
    () =>
      registerBackHandler('overlay', () => {
        // Back in the pane moves the focus to the list and returns true. That focus sets the ref,
        // so the next Back ends here with false.
        if (isInHub.current) return false;
        hub.current?.requestTVFocus();
        return true;
      }),
    [],
  );
  const Pane = PANES[chosen];
  // Keying the right side by section mounts it anew on each switch, so scroll position and open
  // forms start over. The 'groups' pane gets the plain space, without scrolling or bottom padding
  // from here.
  return (
    <View style={styles.page}>
      <Text style={text.detailTitle}>{t('settings.title')}</Text>
      <View style={styles.columns}>
        <TVFocusGuideView
          ref={hub}
          autoFocus
          style={styles.hub}
          onFocusWithin={() => {
            isInHub.current = true;
          }}
        >
          <FocusList
            hasTVPreferredFocus
            startId={section}
            items={rows}
            lineSize={ROW_HEIGHT + ROW_GAP}
            drawItem={drawRow}
            onItemSelect={({ id }) => setChosen(id as SectionId)}
            style={styles.list}
            testID="settings-hub"
          />
        </TVFocusGuideView>
        <TVFocusGuideView
          key={chosen}
          autoFocus
          style={styles.pane}
          onFocusWithin={() => {
            isInHub.current = false;
          }}
        >
          {chosen === 'groups' ? (
            <Pane />
          ) : (
            <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.scroll}>
              <Pane />
            </ScrollView>
          )}
        </TVFocusGuideView>
      </View>
    </View>
  );
}

/**
 * Also the row height in the styles. The list is told 40 + 4 = 44 per line, so both have to come
 * from these constants to agree.
 */
const ROW_HEIGHT = 40;
const ROW_GAP = 4;

type HubRow = ReturnType<typeof useSettingsSections>[number] & { isChosen: boolean };

const drawRow = ({ label, value, isChosen }: HubRow, focused: boolean) => {
  // False when unfocused, which React Native ignores in a style array. It stands last, so on a
  // focused row it wins over the accent colour of the chosen one.
  const ink = focused && styles.ink;
  return (
    <View style={[styles.row, focused && styles.focused]}>
      {isChosen && !focused && <View style={styles.bar} />}
      <View style={styles.label}>
        <MarqueeText text={label} active={focused} style={[text.strong, isChosen && styles.chosen, ink]} />
      </View>
      {!!value && (
        <Text numberOfLines={1} style={[styles.value, ink]}>
          {value}
        </Text>
      )}
      <ChevronRight size={12} color={focused ? colors.focusInk : colors.textSecondary} />
    </View>
  );
};

const { colors, radius } = theme;

const styles = StyleSheet.create({
  page: { flex: 1, paddingTop: tvMetrics.overscanY, paddingHorizontal: tvMetrics.overscanX },
  columns: { flex: 1, flexDirection: 'row', gap: theme.spacing.lg, marginTop: theme.spacing.md },
  hub: { width: 264 },
  list: { flex: 1 },
  pane: { flex: 1 },
  scroll: { paddingBottom: tvMetrics.overscanY },
  row: {
    height: ROW_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    borderRadius: radius.md,
    backgroundColor: colors.surface,
    overflow: 'hidden',
  },
  focused: { backgroundColor: colors.focusRing },
  ink: { color: colors.focusInk },
  bar: { position: 'absolute', left: 0, top: 0, bottom: 0, width: 3, backgroundColor: colors.accent },
  label: { flex: 1 },
  chosen: { color: colors.accent },
  value: { ...text.caption, maxWidth: 110 },
});
