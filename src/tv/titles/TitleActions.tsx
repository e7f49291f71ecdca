import { type Ref, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet } from 'react-native';
import { type Followable, setFollowed, useIsFollowed } from '@/data/follows';
import type { TraktLook } from '@/data/links/traktLook';
import { TraktLogo } from '@/data/links/traktMarks';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import type { FocusViewRef } from '@/native/focus/types';
import { CheckIcon, PlayIcon, PlusIcon, TrailerIcon } from '@/tv/ui/icons';
import { PillButton } from '@/tv/ui/PillButton';
import { WatchedMark } from './WatchedMark';

type TitleActionsProps = {
  /** The first button, to bring the focus back to. */
  ref: Ref<FocusViewRef>;
  /** Null while there is nothing to play. */
  play: { label: string; start: () => void } | null;
  onTrailer?: () => void;
  watched: { isWatched: boolean; look: TraktLook; manage: () => void };
  favorite: Followable;
};

export function TitleActions({ ref, play, onTrailer, watched, favorite }: TitleActionsProps) {
  const { t } = useTranslation();
  const isFavorite = useIsFollowed(favorite);
  // The focus goes to Play when that comes late, unless the user has moved by then.
  const hasMoved = useRef(false);
  const onFocus = (from: unknown) => {
    hasMoved.current ||= from !== null;
  };
  return (
    <TVFocusGuideView autoFocus style={styles.row}>
      {play && (
        <PillButton
          ref={ref}
          autoFocus={!hasMoved.current}
          onFocus={onFocus}
          icon={(color) => <PlayIcon size={16} color={color} />}
          label={play.label}
          onSelect={play.start}
        />
      )}
      {onTrailer && (
        <PillButton
          kind="ghost"
          onFocus={onFocus}
          icon={(color) => <TrailerIcon size={16} color={color} />}
          label={t('tv.detail.trailer')}
          onSelect={onTrailer}
        />
      )}
      <PillButton
        kind="ghost"
        onFocus={onFocus}
        icon={(color) => <WatchIcon {...watched} color={color} />}
        label={watched.look === 'plain' ? t('tv.watchManager.localTitle') : 'Trakt'}
        onSelect={watched.manage}
      />
      <PillButton
        ref={play ? undefined : ref}
        autoFocus={!play}
        kind="ghost"
        selected={isFavorite}
        onFocus={onFocus}
        icon={(color) =>
          isFavorite ? <CheckIcon size={16} color={color} /> : <PlusIcon size={16} color={color} />
        }
        label={t(isFavorite ? 'tv.detail.inList' : 'tv.detail.addToList')}
        onSelect={() => void setFollowed(favorite, !isFavorite).catch(() => {})} // the button shows what holds
      />
    </TVFocusGuideView>
  );
}

type WatchIconProps = { isWatched: boolean; look: TraktLook; color: string };

const WatchIcon = ({ isWatched, look, color }: WatchIconProps) =>
  look === 'plain' || isWatched ? (
    <WatchedMark look={look} size={18} color={color} />
  ) : (
    <TraktLogo size={18} />
  );

const styles = StyleSheet.create({ row: { flexDirection: 'row', flexWrap: 'wrap', gap: 4 } });
