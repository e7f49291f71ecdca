import { useEffect } from 'react';
import { create } from 'zustand';
import { dropCovered, navigate, navigationRef } from '@/app/navigation';
import { nextTurn } from '@/native/turns';
import { pause, play } from '@/playback/controls';
import { createPlayer, endPlayer } from '@/playback/player';
import type { Player } from '@/playback/playerState';
import { showPlace } from '@/playback/reporting';
import type { PlaybackRequest } from '@/playback/request';
import { useLevels } from './levels';

type ShownPlayer = {
  player: Player | null;
  /** In the small window over the other pages, not on its own. */
  isFloating: boolean;
  /** What it plays needs the PIN. */
  isAdult: boolean;
};

const NOTHING: ShownPlayer = { player: null, isFloating: false, isAdult: false };

/** What plays on the phone. Its page and the small window pass it to each other, and it goes on meanwhile. */
export const useShownPlayer = create<ShownPlayer>(() => NOTHING);

const HABITS = { reportMs: 15_000, remembersChannels: false };

/** In place of what played before. Has to follow a tap: browsers play no sound without one. */
export function openPlayer(request: PlaybackRequest) {
  const { player } = useShownPlayer.getState();
  if (player && isOn(player, request)) {
    if (player.state.getState().isPaused) play(player);
    return showPage();
  }
  closePlayer();
  dropCovered('Player');
  const next = createPlayer(request, HABITS);
  useLevels.setState({ brightness: 1 }); // upright, nothing could change it
  useShownPlayer.setState({ player: next });
  // The stream is asked for first: drawing the page would hold that up.
  void nextTurn().then(() => useShownPlayer.getState().player === next && showPage());
}

/** A channel that is chosen while it floats just grows again. */
function isOn({ state }: Player, request: PlaybackRequest) {
  const { channel, replay, problem } = state.getState();
  const isSame = request.type === 'live' && request.channels[request.index]?.id === channel?.id;
  return isSame && !replay && !problem;
}

export function closePlayer() {
  const { player } = useShownPlayer.getState();
  useShownPlayer.setState(NOTHING);
  if (player) endPlayer(player);
}

/** While something else is heard, what floats stands still. */
export function useSilence(isWanted: boolean) {
  useEffect(() => {
    const { player } = useShownPlayer.getState();
    const { isPaused, problem } = player?.state.getState() ?? {};
    if (!isWanted || !player || isPaused || problem) return;
    pause(player);
    return () => {
      if (useShownPlayer.getState().player === player) play(player);
    };
  }, [isWanted]);
}

/** To the small window. The page below shows the place that was reached. */
export function floatPlayer() {
  const { player } = useShownPlayer.getState();
  if (player) void showPlace(player);
  useShownPlayer.setState({ isFloating: true });
  leavePage();
}

/** The page takes the picture when it is there; until then it stays in the window. */
export const showPage = () => navigate('Player', undefined, { pop: true });

/** What it shows ends with it, unless it floats. */
export const leavePage = () => navigationRef.goBack();
