import { useTranslation } from 'react-i18next';
import { type Followable, setFollowed, useIsFollowed } from '@/data/follows';
import { StarIcon } from '@/tv/ui/icons';
import { PillButton } from '@/tv/ui/PillButton';

type FollowButtonProps = { target: Followable; autoFocus?: boolean };

export function FollowButton({ target, autoFocus }: FollowButtonProps) {
  const { t } = useTranslation();
  const isFollowed = useIsFollowed(target);
  return (
    <PillButton
      autoFocus={autoFocus}
      kind="ghost"
      selected={isFollowed}
      icon={(color) => <StarIcon size={14} color={color} />}
      label={t(isFollowed ? 'matchday.followingShort' : 'matchday.followShort')}
      onSelect={() => void setFollowed(target, !isFollowed).catch(() => {})} // the button shows what holds
    />
  );
}
