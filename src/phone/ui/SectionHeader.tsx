import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { Touchable } from '@/native/touch/Touchable';
import { ChevronRightIcon } from './icons';
import { colors, space, text } from './theme';

export type SectionHeaderProps = {
  title: string;
  /** Beside the title, like "Edit". */
  action?: { label: string; onPress: () => void };
  /** In place of an action. */
  onSeeAll?: () => void;
};

/** The name above a rail or a group of rows, and the way on from it. */
export function SectionHeader({ title, action, onSeeAll }: SectionHeaderProps) {
  const { t } = useTranslation();
  const name = (
    <Text role="heading" numberOfLines={1} style={styles.title}>
      {title}
    </Text>
  );
  if (onSeeAll) {
    return (
      <Touchable
        label={t('m.seeAll', { name: title })}
        reach={space.sm}
        pressedOpacity={0.6}
        onPress={onSeeAll}
        style={[styles.row, styles.leadsOn]}
      >
        {name}
        <ChevronRightIcon size={20} color={colors.textSecondary} />
      </Touchable>
    );
  }
  return (
    <View style={styles.row}>
      {name}
      {action && (
        <Touchable reach={space.sm} pressedOpacity={0.6} onPress={action.onPress} style={styles.action}>
          <Text style={styles.actionLabel}>{action.label}</Text>
        </Touchable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    height: 32,
    marginHorizontal: space.md,
    marginBottom: space.sm,
  },
  leadsOn: { paddingRight: 6 }, // below the icons of the page's header
  title: { ...text.section, flex: 1 },
  action: { marginLeft: space.md },
  actionLabel: { ...text.label, color: colors.accent },
});
