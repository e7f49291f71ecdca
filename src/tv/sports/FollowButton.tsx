/*
 * Offers a pill button that follows or unfollows its target. The label and the selected look come
 * from the follow store's hook, not from local state.
 */
import { useTranslation } from 'react-i18next';
import { useArmed } from '@/app/useArmed';
import { type Followable, setFollowed, useIsFollowed } from '@/data/follows';
import { StarIcon } from '@/tv/ui/icons';
import { PillButton } from '@/tv/ui/PillButton';

type FollowButtonProps = {
  target: Followable;
  /** Then OK pressed twice on what opens the page follows nothing. */
  autoFocus?: boolean;
};

export function FollowButton({ target, autoFocus }: FollowButtonProps) {
  const { t } = useTranslation();
  const isFollowed = useIsFollowed(target);
  // A ref-like value read at the press. It matters only with autoFocus: until armed, presses are
  // ignored. Without autoFocus the button reacts at once.
  const isArmed = useArmed();
  // Asks for the opposite of the state last rendered. A rejection is swallowed on purpose, so that
  // it doesn't surface as an unhandled one.
  const toggle = () => void setFollowed(target, !isFollowed).catch(() => {}); // the button shows what holds
  return (
    <PillButton
      autoFocus={autoFocus}
      kind="ghost"
      selected={isFollowed}
      icon={(color) => <StarIcon size={14} color={color} />}
      label={t(isFollowed ? 'matchday.followingShort' : 'matchday.followShort')}
      onSelect={() => (!autoFocus || isArmed.current) && toggle()}
    />
  );
}
