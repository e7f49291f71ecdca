/*
 * Stacks the TV interface in drawing order, later siblings over earlier ones: pages, rail,
 * overlays, player, toast. What shows is read from the shell store, so the functions there move
 * the user about and this component only follows. While it is mounted, the hardware Back key goes
 * to handleBack.
 */
import { type ReactNode, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { onHardwareBack } from '@/native/back';
import { preloadPlayers } from '@/native/video/videoEngine';
import { TvHome } from '@/tv/home/TvHome';
import { TvLive } from '@/tv/live/TvLive';
import { TvPlayer } from '@/tv/player/TvPlayer';
import { theme } from '@/tv/ui/theme';
import { handleBack } from './backKeys';
import { Layer } from './Layer';
import { NavRail } from './NavRail';
import { OverlayHost } from './OverlayHost';
import { PerfHud } from './PerfHud';
import { type TvRoute, useCanvasActive, useTvShell } from './shell';
import { TvReminderToastLayer } from './TvReminderToastLayer';

const PAGES: Record<TvRoute, () => ReactNode> = { home: TvHome, live: TvLive };

/** The visited pages, the side rail, what was opened over them, and the player over all. */
export function TvShell() {
  const { route, visited, visits, playback } = useTvShell();
  const isCanvasActive = useCanvasActive();
  useEffect(() => onHardwareBack(handleBack), []);
  useEffect(preloadPlayers, []);
  return (
    <View style={styles.screen}>
      {visited.map((page) => {
        const Page = PAGES[page];
        const isCurrent = page === route;
        // A visited page stays mounted and is merely hidden, so its own state survives until the
        // user returns. The current page counts as front only while no overlay, player or modal
        // lies over it.
        return (
          <Layer key={page} hidden={!isCurrent} isFront={isCurrent && isCanvasActive} visits={visits}>
            <Page />
          </Layer>
        );
      })}
      <NavRail />
      <OverlayHost />
      {playback && <TvPlayer request={playback} />}
      <TvReminderToastLayer />
      <PerfHud />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, overflow: 'hidden', backgroundColor: theme.colors.bg },
});
