import { useTranslation } from 'react-i18next';
import { StyleSheet, Text } from 'react-native';
import { type Followable, setFollowed, useIsFollowed } from '@/data/follows';
import { Touchable } from '@/native/touch/Touchable';
import { StarIcon } from '@/phone/ui/icons';
import { colors, mradius, space, TOUCH, text } from '@/phone/ui/theme';

export function FollowButton({ target }: { target: Followable }) {
  const { t } = useTranslation();
  const isFollowed = useIsFollowed(target);
  const color = isFollowed ? colors.accent : colors.textSecondary;
  return (
    <Touchable
      onPress={() => void setFollowed(target, !isFollowed).catch(() => {})} // the button shows what holds
      style={[styles.pill, isFollowed && styles.lit]}
    >
      <StarIcon size={16} color={color} filled={isFollowed} />
      <Text numberOfLines={1} style={[text.label, { color }]}>
        {t(isFollowed ? 'matchday.followingShort' : 'matchday.followShort')}
      </Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  pill: {
    minHeight: TOUCH,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: space.md,
    borderWidth: 1,
    borderRadius: mradius.pill,
    borderColor: colors.outline,
    backgroundColor: colors.surface,
  },
  lit: { borderColor: colors.accent, backgroundColor: colors.accentSoft },
});
