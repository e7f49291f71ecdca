/*
 * Lists a series' episodes one season at a time, with chips to switch when there is more than one
 * season. The season shown is worked out on each render from the viewer's choice and the episode
 * that plays, so no effect has to keep them in step. The list is keyed by season and starts anew
 * with each. Rows learn through a context which episode plays.
 */
import { createContext, memo, use, useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { EpisodeDto } from '@/api/contracts/catalog';
import { ScrollList } from '@/native/list/ScrollList';
import { Touchable } from '@/native/touch/Touchable';
import { watchEpisode } from '@/phone/player/choosing';
import { Chips } from '@/phone/ui/Chips';
import { colors, space, text } from '@/phone/ui/theme';
import { usePlayer } from '@/playback/usePlaying';

type SeasonEpisodesProps = { episodes: readonly EpisodeDto[]; playing: EpisodeDto | undefined };

/** Season by season. When another episode plays, its season opens. */
export function SeasonEpisodes({ episodes, playing }: SeasonEpisodesProps) {
  const { t } = useTranslation();
  // A Set keeps the order of first appearance: episodes of seasons 2, 2, 1 give the chips 2, 1.
  // Nothing is sorted here.
  const seasons = useMemo(() => [...new Set(episodes.map(({ season }) => season))], [episodes]);
  const playingId = playing?.id ?? null;
  // A choice is stored with the episode that played when it was made, which tells later whether it
  // still counts.
  const [chosen, choose] = useState({ playingId, season: playing?.season });
  // Say episode A of season 1 plays and season 3 is chosen: 3 holds while A plays. When B of
  // season 2 starts, the ids differ and 2 is wanted.
  const wanted = chosen.playingId === playingId ? chosen.season : playing?.season;
  // A season that isn't in the list gives way to the first. The list must not be empty, or there
  // is no first; SeriesDock draws this only when it has episodes.
  const season = seasons.find((number) => number === wanted) ?? seasons[0]!;
  const inSeason = useMemo(() => episodes.filter((episode) => episode.season === season), [episodes, season]);
  return (
    <>
      {seasons.length > 1 && (
        <Chips
          items={seasons.map((n) => ({ key: `${n}`, label: t('m.series.season', { n }) }))}
          selectedKey={`${season}`}
          onSelect={(key) => choose({ playingId, season: Number(key) })}
        />
      )}
      <PlayingId value={playingId}>
        <ScrollList
          key={season}
          items={inSeason}
          sizeOf={episodeHeight}
          drawItem={drawEpisode}
          startId={playingId ?? undefined}
          label={t('m.series.season', { n: season })}
        />
      </PlayingId>
    </>
  );
}

/**
 * The row's style and the size told to the list both use this, so they can't drift apart.
 */
const HEIGHT = 64;

const episodeHeight = () => HEIGHT;
const drawEpisode = (episode: EpisodeDto) => <EpisodeRow episode={episode} />;

/**
 * drawItem gets only the episode, and the rows are memoized. A context still reaches them, so the
 * mark moves when another episode plays.
 */
const PlayingId = createContext<string | null>(null);

const EpisodeRow = memo(function EpisodeRow({ episode }: { episode: EpisodeDto }) {
  const { t } = useTranslation();
  const player = usePlayer();
  const isPlaying = use(PlayingId) === episode.id;
  const label = t('m.player.episodeLabel', { s: episode.season, e: episode.episode });
  return (
    <Touchable
      selected={isPlaying || undefined}
      onPress={() => watchEpisode(player, episode)}
      style={[styles.row, isPlaying && styles.playing]}
    >
      <Text numberOfLines={1} style={[styles.label, isPlaying && styles.accent]}>
        {label}
      </Text>
      <View style={styles.texts}>
        <Text numberOfLines={1} style={[text.strong, isPlaying && styles.accent]}>
          {episode.title || t('m.series.episode', { n: episode.episode })}
        </Text>
        {!!episode.overview && (
          <Text numberOfLines={1} style={text.small}>
            {episode.overview}
          </Text>
        )}
      </View>
    </Touchable>
  );
});

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    width: '100%',
    height: HEIGHT,
    paddingHorizontal: space.md,
  },
  playing: { backgroundColor: colors.accentSoft },
  label: { ...text.figures, width: 68, color: colors.textSecondary },
  accent: { color: colors.accent },
  texts: { flex: 1, minWidth: 0 },
});
