/*
 * Stacks the whole TV interface in one view. The shell store supplies the current route, the
 * visited pages and the playback request; other stores tell whether a PIN is asked for and whether
 * the player shows a panel. Siblings are drawn in order, so moving an element in the JSX can
 * change what covers what.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAdultLock } from '@/data/adultLock';
import { waitForWorkIdle } from '@/data/workIdle';
import { useHardwareBack } from '@/native/back';
import { preloadPlayers } from '@/native/video/videoEngine';
import { prepareDolby } from '@/native/video/workerPort';
import { MENU, OVERLAYS } from './pages';
import { showsPanel, useOsd } from './player/osdStore';
import { TvPlayer } from './player/TvPlayer';
import { handleBack } from './shell/backKeys';
import { Layer } from './shell/Layer';
import { NavRail } from './shell/NavRail';
import { OverlayHost } from './shell/OverlayHost';
import { PerfHud } from './shell/PerfHud';
import { PinPad } from './shell/PinPad';
import { useCanvasActive, useTvShell } from './shell/shell';
import { TvReminderToastLayer } from './shell/TvReminderToastLayer';
import { theme } from './ui/theme';

const HOME_FIRST_MS = 5000;

/** The visited pages, the side rail, what was opened over them, and the player over all. */
export function TvShell() {
  const { route, visited, visits, playback } = useTvShell();
  const asksForPin = useAdultLock(({ awaitsPin }) => awaitsPin !== null);
  const isCanvasActive = useCanvasActive();
  const hasPanel = useOsd(showsPanel);
  useHardwareBack(handleBack);
  useEffect(preloadPlayers, []);
  useEffect(() => {
    // Waits five seconds and then for other work to end, which leaves the first page its time. The
    // cleanup stops only the timer: once the wait for idle has begun, `prepareDolby` still
    // follows.
    const timer = setTimeout(() => waitForWorkIdle().then(prepareDolby), HOME_FIRST_MS);
    return () => clearTimeout(timer);
  }, []);
  return (
    <View style={styles.screen}>
      {visited.map((name) => {
        // Each visited route must have an entry in `MENU`, or the destructuring throws.
        const { Page } = MENU.find((item) => item.route === name)!;
        const isCurrent = name === route;
        // The route is the key, so changing pages only alters the props of layers that are already
        // there, and they keep their state. A page is in front only if it is current and the
        // canvas is active as well.
        return (
          <Layer key={name} hasMenu hidden={!isCurrent} isFront={isCurrent && isCanvasActive} visits={visits}>
            <Page />
          </Layer>
        );
      })}
      <NavRail items={MENU} />
      <OverlayHost pages={OVERLAYS} />
      {playback && <TvPlayer request={playback} />}
      {asksForPin && <PinPad />}
      <TvReminderToastLayer isLow={hasPanel} />
      <PerfHud />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: {
    flex: 1,
    overflow: 'hidden',
    backgroundColor: theme.colors.bg,
    userSelect: 'none', // or a double click marks the nearest text
  },
});
