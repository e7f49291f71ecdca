/*
 * Draws a star that toggles whether one target is followed, either as a bare icon or as a pill
 * with a word beside it. The followed state is read through `useIsFollowed` and changed through
 * `setFollowed`. The component keeps no copy of its own, so colour, fill and label follow what the
 * hook returns.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text } from 'react-native';
import { type Followable, setFollowed, useIsFollowed } from '@/data/follows';
import { Touchable } from '@/native/touch/Touchable';
import { StarIcon } from '@/phone/ui/icons';
import { colors, mradius, TOUCH, text } from '@/phone/ui/theme';

type FollowButtonProps = {
  target: Followable;
  /** Says what it does, where there is room. */
  hasLabel?: boolean;
};

export function FollowButton({ target, hasLabel = false }: FollowButtonProps) {
  const { t } = useTranslation();
  const isFollowed = useIsFollowed(target);
  const color = isFollowed ? colors.accent : colors.textSecondary;
  // The same string goes to `Touchable` and to the visible text, so the two can't differ. Without
  // `hasLabel` just `Touchable` gets it.
  const label = t(isFollowed ? 'matchday.followingShort' : 'matchday.followShort');
  return (
    <Touchable
      label={label}
      onPress={() => void setFollowed(target, !isFollowed).catch(() => {})} // the button shows what holds
      style={[styles.button, hasLabel && styles.pill, hasLabel && isFollowed && styles.lit]}
    >
      <StarIcon size={hasLabel ? 16 : 22} color={color} filled={isFollowed} />
      {hasLabel && (
        <Text numberOfLines={1} style={[styles.label, { color }]}>
          {label}
        </Text>
      )}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  button: {
    minWidth: TOUCH,
    height: TOUCH,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
  },
  pill: {
    maxWidth: '100%',
    paddingHorizontal: 8,
    borderWidth: 1,
    borderRadius: mradius.pill,
    borderColor: colors.outline,
  },
  lit: { borderColor: 'rgba(232,180,74,0.45)', backgroundColor: colors.accentSoft },
  label: { ...text.label, flexShrink: 1 },
});
