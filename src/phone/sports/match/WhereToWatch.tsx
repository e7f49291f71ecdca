/*
 * Shows where a match can be watched: the user's own channels first, then preferred stations that
 * aren't among them, and a sheet for the broadcasters. The own channels and the stations come from
 * two separate queries by the match id. The card reports only on the first when it is empty:
 * loading, failed with a retry, or no match found. Every way to play, from the sheet too, ends in
 * onTuneIn.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { FixtureDetailDto } from '@/api/contracts/sports';
import { messageKeyOf } from '@/app/messageKeyOf';
import { isInLibrary } from '@/data/sports/broadcasters';
import { channelOfStation, type MatchChannel, useFixtureChannels } from '@/data/sports/fixtureChannels';
import { useBroadcasters } from '@/data/sports/match';
import { Button } from '@/phone/ui/Button';
import { GlassCard } from '@/phone/ui/GlassCard';
import { SectionHeader } from '@/phone/ui/SectionHeader';
import { space, TOUCH, text } from '@/phone/ui/theme';
import { BroadcastersSheet } from './BroadcastersSheet';
import { StationRow } from './StationRow';

type WhereToWatchProps = { match: FixtureDetailDto; onTuneIn: (channel: MatchChannel) => void };

/**
 * Up to six channels are shown without a link. From the seventh on, the first six stand above a
 * link that names the total, 7 and not the 1 that is hidden.
 */
const FIRST_CHANNELS = 6;

/** The user's own channels that show a match, then the stations of their countries. */
export function WhereToWatch({ match, onTuneIn }: WhereToWatchProps) {
  const { t } = useTranslation();
  // The query is kept whole because an empty card needs its state, its error and its refetch.
  // These matter only while there are no channels: if a refetch fails with channels at hand, they
  // stay and no error is shown.
  const own = useFixtureChannels(match.id);
  const channels = own.data ?? [];
  // Stations that are loading or have failed count as none, so their part is simply left out
  // without a message.
  const { data: stations = [] } = useBroadcasters(match.id);
  const ownIds = new Set(channels.map(({ channelId }) => channelId));
  // Drops stations whose channel is already listed above. With own channels a and b, a preferred
  // station matched to b is left out and one matched to c stays. All own channels count here, also
  // those still hidden behind the link.
  const nearby = stations.filter(
    ({ preferred, matchedChannelId }) => preferred && !ownIds.has(matchedChannelId ?? ''),
  );
  const [isSheetOpen, setSheetOpen] = useState(false);
  // Goes only one way: the link disappears once pressed, and the list stays open as long as the
  // component is mounted. An undefined end lets slice run through to the last channel.
  const [showsAll, setShowsAll] = useState(false);
  return (
    <View>
      <SectionHeader
        title={t('matchday.broadcast')}
        action={{ label: t('matchday.bcAll'), onPress: () => setSheetOpen(true) }}
      />
      <GlassCard style={styles.card}>
        {channels.slice(0, showsAll ? undefined : FIRST_CHANNELS).map((channel) => (
          <StationRow
            key={channel.channelId}
            name={channel.channelName}
            line={channel.groupName}
            logoUrl={channel.logoUrl}
            onPlay={() => onTuneIn(channel)}
          />
        ))}
        {!showsAll && channels.length > FIRST_CHANNELS && (
          <Button
            kind="link"
            label={t('matchday.bcShowAll', { count: channels.length })}
            onPress={() => setShowsAll(true)}
          />
        )}
        {channels.length === 0 && (
          <View style={styles.none}>
            <Text style={text.small}>
              {t(
                own.isPending
                  ? 'common.loading'
                  : own.isError
                    ? messageKeyOf(own.error)
                    : 'matchday.bcNoMatch',
              )}
            </Text>
            {own.isError && (
              <Button kind="link" label={t('common.retry')} onPress={() => void own.refetch()} />
            )}
          </View>
        )}
        {nearby.length > 0 && (
          <>
            <Text style={styles.hint}>{t('matchday.bcYourMarkets')}</Text>
            {nearby.map((station) => {
              // Without a channel, onPlay is undefined and StationRow falls back to onOpen, so the
              // row is dimmed and opens the sheet instead. With one, onPlay goes first and onOpen
              // is never used.
              const channel = channelOfStation(station);
              return (
                <StationRow
                  key={`${station.name} ${station.country}`}
                  name={station.matchedChannelName ?? station.name}
                  line={isInLibrary(station) ? station.name : t('matchday.bcNotInLibrary')}
                  logoUrl={station.logoUrl}
                  onPlay={channel ? () => onTuneIn(channel) : undefined}
                  onOpen={() => setSheetOpen(true)}
                />
              );
            })}
          </>
        )}
      </GlassCard>
      <BroadcastersSheet
        match={match}
        isOpen={isSheetOpen}
        onClose={() => setSheetOpen(false)}
        onTuneIn={(channel) => {
          // Closed before the tuning in, or the sheet would stay open after a channel has been
          // picked in it.
          setSheetOpen(false);
          onTuneIn(channel);
        }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  card: { marginHorizontal: space.md },
  none: {
    minHeight: TOUCH,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingLeft: 14,
  },
  hint: { ...text.small, marginTop: space.sm, marginHorizontal: 14 },
});
