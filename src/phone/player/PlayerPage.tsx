/*
 * Hosts the shared player on a page of its own and settles what becomes of it when that page goes.
 * On opening, the page claims the player by clearing isFloating, and Shown lays out the stage, the
 * dock and the sheets around it. On leaving, isFloating decides: if it is set the player lives on,
 * otherwise it is closed. Whoever wants to keep the player must therefore set isFloating before
 * the page is removed.
 */
import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ClosedByBack } from '@/native/back';
import { leaveFullScreen, useIsScreenFilled, useIsWide } from '@/native/fullScreen';
import { useRootNav } from '@/phone/shell/routes';
import { colors } from '@/phone/ui/theme';
import { setInFront } from '@/playback/controls';
import type { Player } from '@/playback/playerState';
import { ShownPlayer, usePreferredLanguages } from '@/playback/usePlaying';
import { AudioSheet } from './AudioSheet';
import { ChannelWatch } from './ChannelWatch';
import { Dock } from './Dock';
import { LiveGroupSheet } from './docks/LiveGroupSheet';
import { stepBack } from './leaving';
import { PageEvents } from './PageEvents';
import { PlayerStage } from './PlayerStage';
import { freshPage } from './pageState';
import { SubtitleSheet } from './SubtitleSheet';
import { closePlayer, floatPlayer, leavePage, useShownPlayer } from './shownPlayer';

/** The picture with what belongs to it below, or the picture alone where the window is wider than tall. */
export function PlayerPage() {
  const navigation = useRootNav();
  /** It still shows for a moment, perhaps while the next one opens. */
  const [isLeft, setLeft] = useState(false);
  // Null unmounts Shown and with it everything that reads the player. With isLeft set it stays
  // null, so a player opened next isn't drawn by the page that is going.
  const player = useShownPlayer((state) => (isLeft || state.isFloating ? null : state.player));
  // A layout effect, so that the floating state is cleared before the first frame is painted.
  useLayoutEffect(() => {
    if (useShownPlayer.getState().player) useShownPlayer.setState({ isFloating: false });
    else leavePage(); // a fault of the page has ended it
  }, []);
  useEffect(
    () =>
      navigation.addListener('beforeRemove', () => {
        setLeft(true);
        // A floating player has been handed on and must survive the page; any other ends here.
        if (!useShownPlayer.getState().isFloating) closePlayer();
      }),
    [navigation],
  );
  return (
    <View style={styles.page}>
      {player && (
        <ShownPlayer value={player}>
          <Shown player={player} />
        </ShownPlayer>
      )}
    </View>
  );
}

/**
 * Asked from clean-ups, so it reads the store at that moment and not a value from an older render.
 * It is false once another player has taken the place or this one floats.
 */
const isOnPage = (player: Player) => {
  const shown = useShownPlayer.getState();
  return shown.player === player && !shown.isFloating;
};

function Shown({ player }: { player: Player }) {
  const { top } = useSafeAreaInsets();
  const isWide = useIsWide();
  const isFilled = useIsScreenFilled();
  usePreferredLanguages(player);
  useStopWhenCovered(player);
  // Runs again for each new player and before painting, so no frame shows the page state of the
  // one before. Without a channel the category is null.
  useLayoutEffect(() => freshPage(player.state.getState().channel?.categoryExtId ?? null), [player]);
  // Closes the player when this content goes while the player still belongs to the page. The check
  // spares one that floats on, and does nothing when another has already replaced it.
  useEffect(() => () => void (isOnPage(player) && closePlayer()), [player]);
  // Returned and not called: it runs on unmounting, so full screen doesn't outlast the page's
  // content.
  useEffect(() => leaveFullScreen, []);
  return (
    <>
      <ClosedByBack close={() => stepBack(player, floatPlayer)} />
      {isFilled && <ClosedByBack close={leaveFullScreen} />}
      {!isWide && <View style={{ height: top }} />}
      <PlayerStage isWide={isWide} />
      {!isWide && <Dock />}
      <PageEvents />
      <ChannelWatch />
      <LiveGroupSheet />
      <AudioSheet />
      <SubtitleSheet />
    </>
  );
}

/** Another page lies over it, and the picture would go on unseen. */
function useStopWhenCovered(player: Player) {
  // The player that this page itself put out of front, or null. A ref, because changing it needs
  // no redraw.
  const covered = useRef<Player | null>(null);
  useFocusEffect(
    useCallback(() => {
      // On the first focus the ref is null and nothing happens. After a cover is gone, only the
      // same player is brought to the front again, not one that has come since.
      if (covered.current === player) setInFront(player, true);
      covered.current = null;
      return () => {
        // Focus is also lost when the page is left. A player that floats by then, or is no longer
        // the shown one, must not be put out of front.
        if (!isOnPage(player)) return;
        covered.current = player;
        setInFront(player, false);
      };
    }, [player]),
  );
}

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: colors.bg } });
