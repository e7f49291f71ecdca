/*
 * Holds the typed text for the whole search page. Typing, voice and a picked recent search all go
 * through the same setter, and the body searches for whatever it holds.
 */
import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { loadRecent, recordRecent } from '@/data/search/recentSearches';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import type { FocusViewRef } from '@/native/focus/types';
import { registerBackHandler } from '@/tv/shell/backKeys';
import { text, theme, tvMetrics } from '@/tv/ui/theme';
import { QueryField } from './QueryField';
import { SearchBody } from './SearchBody';
import { VoiceSearch } from './VoiceSearch';

/** Everything that can be found by its name. Opens ready for typing. */
export function SearchPage() {
  const { t } = useTranslation();
  const [typed, setTyped] = useState('');
  const field = useRef<FocusViewRef>(null);
  const latest = useRef(typed);
  // The Back handler is registered once and would otherwise see only the empty text of the first
  // render; the ref gives it the current one.
  latest.current = typed;
  useEffect(() => void loadRecent(), []);
  useEffect(
    () =>
      registerBackHandler('overlay', () => {
        // Blanks alone count as empty, so Back isn't used up on clearing them. With real text, the
        // first Back clears it and returns to the field.
        if (latest.current.trim() === '') return false;
        setTyped('');
        field.current?.focus();
        return true;
      }),
    [],
  );
  return (
    <View style={styles.page}>
      <View style={styles.head}>
        <Text style={text.page}>{t('search.title')}</Text>
        <TVFocusGuideView autoFocus style={styles.row}>
          <QueryField ref={field} value={typed} onChange={setTyped} onSubmit={() => recordRecent(typed)} />
          <VoiceSearch onHeard={setTyped} />
        </TVFocusGuideView>
      </View>
      <SearchBody typed={typed} onPick={setTyped} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  head: {
    gap: theme.spacing.sm,
    paddingTop: tvMetrics.overscanY,
    paddingHorizontal: tvMetrics.overscanX,
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: theme.spacing.md },
});
