/*
 * Offers earlier queries as chips under a header that can clear them, or a hint while there are
 * none. A pressed chip only hands its query to onPick; what is then searched is up to the caller.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { clearRecent, useRecentSearches } from '@/data/search/recentSearches';
import { Touchable } from '@/native/touch/Touchable';
import { SearchIcon } from '@/phone/ui/icons';
import { SectionHeader } from '@/phone/ui/SectionHeader';
import { colors, mradius, space, TOUCH, text } from '@/phone/ui/theme';

/** What was searched for before; for who never has, what can be found. */
export function RecentSearches({ onPick }: { onPick: (query: string) => void }) {
  const { t } = useTranslation();
  const { recent } = useRecentSearches();
  // The header goes along with the chips, so there is no clear button with nothing to clear.
  if (recent.length === 0) {
    return (
      <View style={styles.hint}>
        <SearchIcon size={30} color={colors.textSecondary} />
        <Text style={styles.hintText}>{t('search.hint')}</Text>
      </View>
    );
  }
  // A query is also the key of its chip, so the list has to hold it just once; twice would give
  // two siblings the same key.
  return (
    <>
      <SectionHeader
        title={t('search.recentTitle')}
        action={{ label: t('search.recentClear'), onPress: clearRecent }}
      />
      <View style={styles.chips}>
        {recent.map((query) => (
          <Touchable key={query} onPress={() => onPick(query)} style={styles.chip}>
            <Text numberOfLines={1} style={text.label}>
              {query}
            </Text>
          </Touchable>
        ))}
      </View>
    </>
  );
}

/**
 * A chip cuts its text at one line and 240 wide, while onPick still gets the whole query.
 */
const styles = StyleSheet.create({
  hint: { alignItems: 'center', gap: space.md, padding: space.xl },
  hintText: { ...text.body, maxWidth: 320, color: colors.textSecondary, textAlign: 'center' },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: space.sm, marginHorizontal: space.md },
  chip: {
    maxWidth: 240,
    height: TOUCH,
    justifyContent: 'center',
    paddingHorizontal: space.md,
    borderRadius: mradius.pill,
    backgroundColor: colors.surfaceRaised,
  },
});
