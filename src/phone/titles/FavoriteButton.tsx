/*
 * Draws the button that follows or unfollows its target. Star, label and the value to write all
 * come from `useIsFollowed`, so a tap asks for the opposite of what is shown.
 */
import { useTranslation } from 'react-i18next';
import { type Followable, setFollowed, useIsFollowed } from '@/data/follows';
import { StarIcon } from '@/phone/ui/icons';
import { ActionButton } from './ActionButton';

export function FavoriteButton({ target }: { target: Followable }) {
  const { t } = useTranslation();
  const isSaved = useIsFollowed(target);
  return (
    <ActionButton
      isActive={isSaved}
      icon={(color) => <StarIcon size={18} filled={isSaved} color={color} />}
      label={t(isSaved ? 'tv.detail.favorited' : 'tv.detail.favorite')}
      onPress={() => void setFollowed(target, !isSaved).catch(() => {})} // the button shows what holds
    />
  );
}
