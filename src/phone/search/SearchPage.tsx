/*
 * Ties a search field to the results below it. Typing, or picking a recent query, sets one state;
 * a deferred copy of it goes to Results, which runs the search and draws the rails, so the field
 * can keep up while they lag behind. Submitting only records the query and hides the keyboard,
 * since the search follows from the text alone. Moving a finger over the results hides the
 * keyboard as well.
 */
import { memo, useCallback, useDeferredValue, useEffect, useMemo, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, ScrollView, StyleSheet, Text, type TextInput, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAdultListed } from '@/data/adult';
import { useOnNow } from '@/data/guide/useOnNow';
import { usePhoneLibrary } from '@/data/phoneLists';
import { loadRecent, recordRecent } from '@/data/search/recentSearches';
import { useSearch } from '@/data/search/useSearch';
import { FailedState } from '@/phone/ui/EmptyState';
import { BackButton } from '@/phone/ui/PageHeader';
import { SearchField } from '@/phone/ui/SearchField';
import { colors, space, text } from '@/phone/ui/theme';
import { RecentSearches } from './RecentSearches';
import { ResultRails } from './ResultRails';

/**
 * minChars also decides below when recent searches show: for one character they do, for two they
 * don't.
 */
const ASKING = { minChars: 2, restMs: 300 };
/** For what was picked whole. */
const ASKING_AT_ONCE = { ...ASKING, restMs: 0 };
/** A field that takes the focus while the page slides in pulls it along. */
const FOCUS_MS = 260;

/** Everything that can be found by its name. Opens ready for typing. */
export function SearchPage() {
  const { t } = useTranslation();
  const { top } = useSafeAreaInsets();
  // Text and timing are one state, so they change and are deferred together: a picked query can't
  // be paired with the timing of a typed one.
  const [search, setSearch] = useState({ typed: '', asking: ASKING });
  const field = useRef<TextInput>(null);
  useEffect(() => void loadRecent(), []);
  useEffect(() => {
    const timer = setTimeout(() => field.current?.focus(), FOCUS_MS);
    // Without this, leaving within 260 ms would let the timer run on after the page is gone.
    return () => clearTimeout(timer);
  }, []);
  const hideKeyboard = () => field.current?.blur();
  // Has to stay the same function: a new one at each render would defeat the memo of Results.
  const pick = useCallback((query: string) => {
    setSearch({ typed: query, asking: ASKING_AT_ONCE });
    field.current?.focus(); // or the keyboard would go
  }, []);
  return (
    <View style={styles.page}>
      <View style={[styles.head, { marginTop: top + space.sm }]}>
        <BackButton />
        <View style={styles.field}>
          <SearchField
            ref={field}
            value={search.typed}
            onChange={(typed) => setSearch({ typed, asking: ASKING })}
            onSubmit={() => {
              recordRecent(search.typed);
              hideKeyboard();
            }}
            placeholder={t('search.placeholder')}
          />
        </View>
      </View>
      <View onTouchMove={hideKeyboard} style={styles.results}>
        <Results {...useDeferredValue(search)} onPick={pick} />
      </View>
    </View>
  );
}

type ResultsProps = { typed: string; asking: typeof ASKING; onPick: (query: string) => void };

/**
 * The memo is what makes deferring pay: while a key press is drawn first, the deferred props are
 * still the old ones and this whole part is skipped.
 */
const Results = memo(function Results({ typed, asking, onPick }: ResultsProps) {
  const { t } = useTranslation();
  const library = usePhoneLibrary();
  const { sortedChannels } = library.indexes;
  // Only channels are at hand; films and series start empty. The memo keeps this object the same
  // until the channels change.
  const found = useSearch(typed, {
    atHand: useMemo(() => ({ channels: sortedChannels, movies: [], series: [] }), [sortedChannels]),
    library,
    showsAdult: useAdultListed(),
    asking,
  });
  // From here on the query is the one useSearch gives back, not what was typed, so the recent
  // searches, the rails and the text for no results all speak of the same one.
  const { text: query, results, isSearching, hasNoResults, error, askAgain } = found;
  const view = useRef<ScrollView>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the best hits of another query are at the top
  useEffect(() => view.current?.scrollTo({ y: 0, animated: false }), [query]);
  useOnNow('search', results.channels);
  // An error stands beside whatever was found instead of replacing it. The text for no results
  // goes before the sign of searching, so the two never show together.
  return (
    <ScrollView ref={view} showsVerticalScrollIndicator={false} contentContainerStyle={styles.rails}>
      {query.length < ASKING.minChars && <RecentSearches onPick={onPick} />}
      <ResultRails query={query} results={results} library={library} />
      {error && <FailedState title={t('search.title')} error={error} onRetry={askAgain} />}
      {hasNoResults ? (
        <View style={styles.nothing}>
          <Text style={text.title}>{t('search.noResultsTitle')}</Text>
          <Text style={styles.line}>{t('search.noResultsBody', { q: query })}</Text>
        </View>
      ) : (
        isSearching && (
          <View style={styles.searching}>
            <ActivityIndicator color={colors.accent} />
            <Text style={styles.line}>{t('search.searching')}</Text>
          </View>
        )
      )}
    </ScrollView>
  );
});

/**
 * The negative margin draws the field closer to the back button.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.bg },
  head: { flexDirection: 'row', paddingLeft: space.md },
  field: { flex: 1, marginLeft: -space.sm },
  results: { flex: 1 },
  rails: { paddingTop: space.sm, paddingBottom: space.xl },
  nothing: { alignItems: 'center', gap: space.sm, padding: space.xl },
  line: { ...text.body, color: colors.textSecondary, textAlign: 'center' },
  searching: { flexDirection: 'row', justifyContent: 'center', gap: space.sm, padding: space.md },
});
