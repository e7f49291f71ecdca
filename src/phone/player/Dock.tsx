/*
 * Picks what fills the space below the docked picture from what the player is playing. A replay
 * comes first, then an episode of a series, then a film, and a live channel last.
 */
import { StyleSheet, View } from 'react-native';
import { colors } from '@/phone/ui/theme';
import { replayOf } from '@/playback/playerState';
import { usePlaying } from '@/playback/usePlaying';
import { FilmDock } from './docks/FilmDock';
import { LiveDock } from './docks/LiveDock';
import { ReplayDock } from './docks/ReplayDock';
import { SeriesDock } from './docks/SeriesDock';

/** What stands below the docked picture: what it shows, and what else there is. */
export function Dock() {
  const replay = usePlaying(replayOf);
  const channel = usePlaying((state) => state.channel);
  // Null for whatever isn't 'vod', so that the choice below can test `film` and `film.series` in
  // turn. With none of them and no channel, the dock is an empty dark area.
  const film = usePlaying(({ request }) => (request.type === 'vod' ? request : null));
  return (
    <View style={styles.dock}>
      {replay ? (
        <ReplayDock replay={replay} />
      ) : film?.series ? (
        <SeriesDock series={film.series} />
      ) : film ? (
        <FilmDock film={film} />
      ) : (
        channel && <LiveDock channel={channel} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ dock: { flex: 1, backgroundColor: colors.bg } });
