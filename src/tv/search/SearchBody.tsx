/*
 * Runs the search for the typed text and lays out its outcome: hint and recent searches while the
 * query is empty, a message when nothing was found, and the rails. What is shown follows the query
 * that useSearch gives back, not the raw typed text.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { useShallow } from 'zustand/react/shallow';
import { useAdultVisible } from '@/data/adult';
import { useCatalogStore, useLibrary } from '@/data/catalog/catalogStore';
import { useSearch } from '@/data/search/useSearch';
import { GapAboveRails, RailPage } from '@/tv/ui/RailPage';
import { text, theme, tvMetrics } from '@/tv/ui/theme';
import { RecentSearches } from './RecentSearches';
import { ResultRails } from './ResultRails';

/** Keys of a remote come slowly. */
const ASKING = { minChars: 3, restMs: 500 };

type SearchBodyProps = { typed: string; onPick: (query: string) => void };

/** What was searched for before, and once something is typed what was found. */
export function SearchBody({ typed, onPick }: SearchBodyProps) {
  const { t } = useTranslation();
  // The selector builds a new object on each call. useShallow compares its three lists instead, so
  // other changes in the catalog store don't render the page again.
  const {
    text: query,
    results,
    isSearching,
    hasNoResults,
  } = useSearch(typed, {
    atHand: useCatalogStore(useShallow(({ channels, movies, series }) => ({ channels, movies, series }))),
    library: useLibrary(),
    showsAdult: useAdultVisible(),
    asking: ASKING,
  });
  // The message for no results takes precedence over the searching line, so the two never show
  // together. The rails stay mounted in every state and get whatever results there are.
  return (
    <RailPage>
      <GapAboveRails />
      {query === '' && (
        <View style={styles.texts}>
          <Text style={styles.hint}>{t('search.hint')}</Text>
          <RecentSearches onPick={onPick} />
        </View>
      )}
      {hasNoResults ? (
        <View style={styles.texts}>
          <Text style={text.heading}>{t('search.noResultsTitle')}</Text>
          <Text style={text.paragraph}>{t('search.noResultsBody', { q: query })}</Text>
        </View>
      ) : (
        isSearching && <Text style={[text.small, styles.texts]}>{t('search.searching')}</Text>
      )}
      <ResultRails query={query} results={results} />
    </RailPage>
  );
}

const styles = StyleSheet.create({
  texts: { marginHorizontal: tvMetrics.overscanX, marginBottom: theme.spacing.md, gap: theme.spacing.xs },
  hint: { ...text.paragraph, maxWidth: 560, marginBottom: theme.spacing.md },
});
