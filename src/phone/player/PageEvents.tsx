import { useEffect } from 'react';
import { ClosedByBack } from '@/native/back';
import { showMessage } from '@/phone/shell/Message';
import { listen } from '@/playback/player';
import { usePlayer, usePlaying } from '@/playback/usePlaying';
import { setLocked, touchControls, usePageState } from './pageState';

const HIDE_MS = 4200;

/** When the controls come and go. Apart, so that the page isn't drawn anew each time. */
export function PageEvents() {
  const player = usePlayer();
  // An end, or a pause by a headset, shows in the button.
  useEffect(
    () => listen(player, (event) => (event === 'fixed' ? showMessage('player.fixed') : touchControls())),
    [player],
  );
  useHidingControls();
  const isLocked = usePageState((state) => state.isLocked);
  return isLocked && <ClosedByBack close={() => setLocked(false)} />;
}

/** They go while the picture runs and nobody needs them. */
function useHidingControls() {
  const isRunning = usePlaying(({ isPaused, problem }) => !isPaused && !problem);
  const isUnused = usePageState(
    ({ sheet, isChoosingGroup, scrubSec }) => !sheet && !isChoosingGroup && scrubSec === null,
  );
  const showsControls = usePageState((state) => state.showsControls);
  const touches = usePageState((state) => state.touches);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each touch gives them their full time again
  useEffect(() => {
    if (!showsControls || !isRunning || !isUnused) return;
    const hide = setTimeout(() => usePageState.setState({ showsControls: false }), HIDE_MS);
    return () => clearTimeout(hide);
  }, [showsControls, touches, isRunning, isUnused]);
}
