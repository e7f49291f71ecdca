/*
 * Shows one match with its score or kickoff and, below, a rail of the channels that carry it. The
 * fixture passed in is run through the live hook, and everything above the rail is drawn from that
 * result. The rail has its own query by fixture id, so the heading is there while channels load or
 * fail. A pressed card is looked up in the catalogue and played, and a failure is told by a
 * message.
 */
import { useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { FixtureCardDto } from '@/api/contracts/sports';
import { channelById } from '@/data/catalog/catalogStore';
import { clockText, otherDayText } from '@/data/clockText';
import { useFixtureChannels } from '@/data/sports/fixtureChannels';
import { useLiveFixture } from '@/data/sports/liveFixtures';
import { fixtureStatus, hasScore, isLive, isSingleEvent } from '@/data/sports/sports';
import { showMessage } from '@/tv/shell/Message';
import { playChannel } from '@/tv/shell/playChannel';
import { MediaRail, type MediaRailCard } from '@/tv/ui/MediaRail';
import { SportIcon } from '@/tv/ui/SportIcon';
import { StateMessage } from '@/tv/ui/StateMessage';
import { text, theme, tvMetrics, tvType } from '@/tv/ui/theme';

/** A match, and the user's channels that show it. */
export function FixtureDetail({ fixture }: { fixture: FixtureCardDto }) {
  const { t, i18n } = useTranslation();
  // All values below are taken from this and not from the prop, so that score and status can
  // change while the page is open.
  const current = useLiveFixture(fixture)!;
  const { homeTeam, awayTeam, startUtc, leagueName, sport, scoreHome, scoreAway } = current;
  // Shown only when the match has no status text. The day may come back empty; filtering then
  // leaves just the clock time, without a separator in front of it.
  const kickoff = [otherDayText(startUtc, Date.now(), i18n.language, t), clockText(startUtc)];
  return (
    <View style={styles.page}>
      <View style={styles.league}>
        <SportIcon sport={sport} size={15} color={colors.textSecondary} />
        <Text style={styles.small}>{leagueName || sport}</Text>
      </View>
      <Text numberOfLines={2} style={styles.title}>
        {isSingleEvent(current) ? homeTeam : `${homeTeam} — ${awayTeam}`}
      </Text>
      <Text style={[styles.score, isLive(current) && styles.live]}>
        {hasScore(current) && `${scoreHome} – ${scoreAway}   `}
        {fixtureStatus(current, t) || kickoff.filter(Boolean).join(' · ')}
      </Text>
      <Channels fixtureId={current.id} />
    </View>
  );
}

function Channels({ fixtureId }: { fixtureId: string }) {
  const { t } = useTranslation();
  const { data, isPending, refetch } = useFixtureChannels(fixtureId);
  // Stays undefined without data, which the checks below rely on. It has to stand above the early
  // returns, because React needs the same hooks in the same order on each render.
  const cards = useMemo(
    () =>
      data?.map(
        ({ channelId, channelName, groupName, logoUrl }): MediaRailCard => ({
          id: channelId,
          shape: 'logo',
          title: channelName,
          subtitle: groupName,
          imageUrl: logoUrl,
        }),
      ),
    [data],
  );
  if (isPending) return <StateMessage loading message={t('common.loading')} />;
  // Loading has been ruled out by now, so no cards means the query ended without data. This must
  // come before the length check, which would fail on undefined.
  if (!cards) {
    const retry = { label: t('common.retry'), onPress: () => void refetch() };
    return <StateMessage message={t('errors.network')} retry={retry} />;
  }
  // An answer without channels is no error: it gets its own message and no retry.
  if (cards.length === 0) return <StateMessage message={t('matchday.bcNoMatch')} />;
  // The rail takes the focus when it appears. Its cards carry only the channel id, which tune
  // turns back into a channel.
  return (
    <View style={styles.channels}>
      <Text style={[styles.small, styles.hint]}>{t('matchday.bcHintChannels')}</Text>
      <MediaRail
        hasTVPreferredFocus
        title={t('matchday.bcMine')}
        items={cards}
        onItemSelect={({ id }) => tune(id)}
      />
    </View>
  );
}

/**
 * Shared by both ways to fail in tune, so the user reads the same message whether the channel is
 * unknown or doesn't play.
 */
const sayUnavailable = () => showMessage('matchday.tuneUnavailable');

function tune(channelId: string) {
  // Looked up at the moment of the press, since the id comes from the sports query and the
  // catalogue may hold no channel under it.
  const channel = channelById().get(channelId);
  if (channel) playChannel(channel, { onFailure: sayUnavailable });
  else sayUnavailable();
}

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  page: { flex: 1, paddingTop: tvMetrics.overscanY + theme.spacing.lg },
  league: { flexDirection: 'row', alignItems: 'center', gap: 8, marginLeft: tvMetrics.contentLeft },
  small: { ...text.small, fontWeight: '600' },
  title: {
    ...text.hero,
    marginTop: theme.spacing.sm,
    marginLeft: tvMetrics.contentLeft,
    marginRight: tvMetrics.overscanX,
  },
  score: {
    marginTop: theme.spacing.sm,
    marginLeft: tvMetrics.contentLeft,
    color: colors.textPrimary,
    fontFamily: fonts.mono,
    fontSize: tvType.section,
    fontWeight: '700',
  },
  live: { color: colors.live },
  channels: { flex: 1, justifyContent: 'flex-end', paddingBottom: tvMetrics.overscanY },
  hint: { marginLeft: tvMetrics.contentLeft, marginBottom: theme.spacing.md },
});
