import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { Touchable } from '@/native/touch/Touchable';
import { ChevronRightIcon } from './icons';
import { colors, space, TOUCH, text } from './theme';

export type SectionHeaderProps = {
  title: string;
  /** Beside the title, like "Edit". */
  action?: { label: string; onPress: () => void };
  onSeeAll?: () => void;
};

/** The name above a rail or a group of rows, and the ways on from it. */
export function SectionHeader({ title, action, onSeeAll }: SectionHeaderProps) {
  const { t } = useTranslation();
  const name = (
    <Text role="heading" numberOfLines={1} style={text.section}>
      {title}
    </Text>
  );
  return (
    <View style={styles.row}>
      {onSeeAll ? (
        <Touchable
          label={t('m.seeAll', { name: title })}
          pressedOpacity={0.6}
          onPress={onSeeAll}
          style={styles.title}
        >
          {name}
        </Touchable>
      ) : (
        <View style={styles.title}>{name}</View>
      )}
      {action && (
        <Touchable reach={space.sm} pressedOpacity={0.6} onPress={action.onPress} style={styles.action}>
          <Text style={styles.actionLabel}>{action.label}</Text>
        </Touchable>
      )}
      {onSeeAll && (
        <Touchable
          label={t('m.seeAll', { name: title })}
          reach={space.sm}
          pressedOpacity={0.6}
          onPress={onSeeAll}
          style={styles.chevron}
        >
          <ChevronRightIcon size={20} color={colors.textSecondary} />
        </Touchable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', marginHorizontal: space.md, marginBottom: space.sm },
  title: { flexShrink: 1, flexGrow: 1 },
  action: { marginLeft: space.md },
  actionLabel: { ...text.label, color: colors.accent },
  chevron: { width: TOUCH - 12, height: TOUCH - 12, alignItems: 'center', justifyContent: 'center' },
});
