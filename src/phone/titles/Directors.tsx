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
  const people = detail?.directorsDetailed ?? detail?.directors.map((name) => ({ name, tmdbId: null })) ?? [];
  if (people.length === 0) return null;
  return (
    <View style={styles.row}>
      <Text style={styles.name}>{t('tv.detail.directors', { names: '' })}</Text>
      {people.map(({ name, tmdbId }) =>
        tmdbId ? (
          <Touchable key={name} role="link" reach={8} onPress={() => push('Person', { tmdbId, name })}>
            <Text style={styles.link}>{name}</Text>
          </Touchable>
        ) : (
          <Text key={name} style={styles.name}>
            {name}
          </Text>
        ),
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    columnGap: space.sm,
    marginTop: space.sm,
    marginHorizontal: space.md,
  },
  name: { ...text.small, lineHeight: 28 },
  link: { ...text.small, color: colors.accent, fontWeight: '700', lineHeight: 28 },
});
