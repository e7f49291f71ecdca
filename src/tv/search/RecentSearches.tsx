/*
 * Shows earlier queries as buttons that hand their text to onPick, followed by one that clears
 * them.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { clearRecent, useRecentSearches } from '@/data/search/recentSearches';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import { PillButton } from '@/tv/ui/PillButton';
import { SectionHeader } from '@/tv/ui/SectionHeader';
import { theme } from '@/tv/ui/theme';

/**
 * A query's text is also its React key, so the list must hold no text twice.
 */
export function RecentSearches({ onPick }: { onPick: (query: string) => void }) {
  const { t } = useTranslation();
  const { recent } = useRecentSearches();
  // With nothing to show, the heading and the clear button go too.
  if (recent.length === 0) return null;
  return (
    <TVFocusGuideView autoFocus>
      <SectionHeader title={t('search.recentTitle')} />
      <View style={styles.chips}>
        {recent.map((query) => (
          <PillButton key={query} kind="ghost" label={query} onSelect={() => onPick(query)} />
        ))}
        <PillButton label={t('search.recentClear')} onSelect={clearRecent} />
      </View>
    </TVFocusGuideView>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 6, marginLeft: -theme.focus.ringWidth },
});
