/*
 * Shows a card for the next episode while the OSD store holds a countdown. The countdown supplies
 * the index in the queue and the seconds left, and the playback state supplies the queue. The card
 * only displays; the countdown is run elsewhere.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { episodeText } from '@/playback/episodeText';
import { queueOf } from '@/playback/playerState';
import { usePlaying } from '@/playback/usePlaying';
import { text, theme, tvMetrics } from '@/tv/ui/theme';
import { useOsd } from './osdStore';

/** The episode that begins by itself in a moment. */
export function UpNext() {
  const { t } = useTranslation();
  const countdown = useOsd((state) => state.countdown);
  const queue = usePlaying(queueOf);
  // Null without a countdown and undefined when the index lies outside the queue; both draw
  // nothing.
  const next = countdown && queue[countdown.nextIndex];
  if (!next) return null;
  // An empty text moves the countdown's title into the heading and drops the series line, which
  // would otherwise stand there without an episode.
  const episode = episodeText(next);
  return (
    <View style={styles.card}>
      <Text style={styles.kicker}>{t('player.upNext')}</Text>
      <Text numberOfLines={3} style={text.heading}>
        {episode || countdown.title}
      </Text>
      {!!episode && (
        <Text numberOfLines={1} style={text.body}>
          {next.seriesName}
        </Text>
      )}
      <Text style={text.small}>{t('player.nextEpisodeIn', { n: countdown.secondsLeft })}</Text>
      <Text style={text.small}>{t('player.countdownHint')}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    position: 'absolute',
    right: tvMetrics.overscanX,
    bottom: tvMetrics.overscanY + 8,
    width: 340,
    gap: 6,
    padding: 18,
    borderRadius: theme.radius.md,
    backgroundColor: 'rgba(19,19,22,0.94)',
  },
  kicker: { ...text.kicker, color: theme.colors.accent, letterSpacing: 1 },
});
