/*
 * Draws a title's directors as one wrapping line of names with commas between them. A name with a
 * `tmdbId` is a link that opens the person's page, and one without is plain text.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { TitleDetailDto } from '@/api/contracts/titles';
import { Touchable } from '@/native/touch/Touchable';
import { useRootNav } from '@/phone/shell/routes';
import { colors, space, text } from '@/phone/ui/theme';

/** Each who is known opens a page of their own. */
export function Directors({ detail }: { detail: TitleDetailDto | undefined }) {
  const { t } = useTranslation();
  const { push } = useRootNav();
  // The detailed list wins whenever it is there, even if it is empty. Otherwise the bare names get
  // a null `tmdbId`, so they take the plain branch below. With no detail yet the list is empty,
  // and the whole line is left out.
  const people = detail?.directorsDetailed ?? detail?.directors.map((name) => ({ name, tmdbId: null })) ?? [];
  if (people.length === 0) return null;
  return (
    <View style={styles.row}>
      <Text style={styles.name}>{t('tv.detail.directors', { names: '' })}</Text>
      {people.map(({ name, tmdbId }, i) => (
        <View key={name} style={styles.person}>
          {tmdbId ? (
            <Touchable role="link" reach={8} onPress={() => push('Person', { tmdbId, name })}>
              <Text style={styles.link}>{name}</Text>
            </Touchable>
          ) : (
            <Text style={styles.name}>{name}</Text>
          )}
          {i < people.length - 1 && <Text style={styles.name}>,</Text>}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    columnGap: 6,
    marginTop: space.sm,
    marginHorizontal: space.md,
  },
  person: { flexDirection: 'row' },
  name: { ...text.small, lineHeight: 28 },
  link: { ...text.small, color: colors.accent, fontWeight: '700', lineHeight: 28 },
});
