/*
 * Draws the buttons of a title: play, trailer, watched state and own list. Play can arrive late,
 * wait for its start or vanish, and the row keeps focus and presses right through this. Two refs
 * remember what the user did, without causing a render: whether the focus has left a button, and
 * whether a press on Play is still waiting. An effect redeems that press as soon as there is
 * something to start.
 */
import { type Ref, useEffect, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet } from 'react-native';
import { useModalGateStore } from '@/app/modalGate';
import { useArmed } from '@/app/useArmed';
import { type Followable, setFollowed, useIsFollowed } from '@/data/follows';
import type { TraktLook } from '@/data/links/traktLook';
import { TraktLogo } from '@/drawings/traktMarks';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import type { FocusViewRef } from '@/native/focus/types';
import { CheckIcon, PlayIcon, PlusIcon, TrailerIcon } from '@/tv/ui/icons';
import { PillButton } from '@/tv/ui/PillButton';
import { WatchedMark } from './WatchedMark';

/** Null where there is nothing to play. It waits until it knows what to start; a press counts all the same. */
export type TitlePlay = { label: string; start: (() => void) | null };

type TitleActionsProps = {
  /** The first button, to bring the focus back to. */
  ref: Ref<FocusViewRef>;
  play: TitlePlay | null;
  onTrailer?: () => void;
  watched: { isWatched: boolean; look: TraktLook; manage: () => void };
  favorite: Followable;
};

export function TitleActions({ ref, play, onTrailer, watched, favorite }: TitleActionsProps) {
  const { t } = useTranslation();
  const isFavorite = useIsFollowed(favorite);
  // The focus goes to Play when that comes late, and on when it goes, unless the user has moved by then.
  const hasMoved = useRef(false);
  const isPlayChosen = useRef(false);
  // Given to every button here, so leaving any of them counts as moving. It also drops a waiting
  // press, so that nothing starts playing after the user has gone elsewhere.
  const onBlur = () => {
    if (useModalGateStore.getState().count > 0) return; // a message of the app has it, and gives it back
    hasMoved.current = true;
    isPlayChosen.current = false;
  };
  // Without a dependency list it runs after each render and sees the newest play. Mostly the ref
  // ends it at once.
  useEffect(() => {
    // A null start keeps the press waiting. If play is null altogether, the press is forgotten
    // below and nothing starts.
    if (!isPlayChosen.current || (play && !play.start)) return;
    // Cleared before the start, so a render caused by starting can't start it a second time.
    isPlayChosen.current = false;
    play?.start?.();
  });
  // Without Play the list button takes over the ref and asks for the focus. Its presses count only
  // while this ref is true.
  const isArmed = useArmed(!play);
  // The new value is the opposite of the one last rendered. A failed write needs no undoing here,
  // as no copy of the state is kept.
  const toggle = () => void setFollowed(favorite, !isFavorite).catch(() => {}); // the button shows what holds
  return (
    <TVFocusGuideView autoFocus style={styles.row}>
      {play && (
        <PillButton
          onBlur={onBlur}
          ref={ref}
          autoFocus={!hasMoved.current}
          icon={(color) => <PlayIcon size={16} color={color} />}
          label={play.label}
          busy={!play.start}
          onSelect={() => {
            if (play.start) play.start();
            else isPlayChosen.current = true;
          }}
        />
      )}
      {onTrailer && (
        <PillButton
          onBlur={onBlur}
          kind="ghost"
          icon={(color) => <TrailerIcon size={16} color={color} />}
          label={t('tv.detail.trailer')}
          onSelect={onTrailer}
        />
      )}
      <PillButton
        onBlur={onBlur}
        kind="ghost"
        icon={(color) => <WatchIcon {...watched} color={color} />}
        label={watched.look === 'plain' ? t('tv.watchManager.localTitle') : 'Trakt'}
        onSelect={watched.manage}
      />
      <PillButton
        onBlur={onBlur}
        ref={play ? undefined : ref}
        autoFocus={!play && !hasMoved.current}
        kind="ghost"
        selected={isFavorite}
        icon={(color) =>
          isFavorite ? <CheckIcon size={16} color={color} /> : <PlusIcon size={16} color={color} />
        }
        label={t(isFavorite ? 'tv.detail.inList' : 'tv.detail.addToList')}
        onSelect={() => isArmed.current && toggle()}
      />
    </TVFocusGuideView>
  );
}

type WatchIconProps = { isWatched: boolean; look: TraktLook; color: string };

/**
 * The plain look draws the mark whether watched or not. With the other looks an unwatched title
 * shows the logo, which takes no colour from the button.
 */
const WatchIcon = ({ isWatched, look, color }: WatchIconProps) =>
  look === 'plain' || isWatched ? (
    <WatchedMark look={look} size={18} color={color} />
  ) : (
    <TraktLogo size={18} />
  );

const styles = StyleSheet.create({ row: { flexDirection: 'row', flexWrap: 'wrap', gap: 4 } });
