/*
 * Draws the information over the picture and picks one of three forms from the player state: a
 * replay, a live channel or a film. Replays and films share a layer with the title on top and the
 * controls below, while a channel gets a panel at the bottom with its current and next programme.
 * That panel starts from quickly known data and changes to the full guide once the user has stayed
 * on the channel.
 */
import { type ReactNode, useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { ChannelDto } from '@/api/contracts/catalog';
import { useCoarseNow } from '@/app/clocks';
import { programProgress, splitNowNext } from '@/data/channels';
import { clockRange } from '@/data/clockText';
import { useChannelGuide } from '@/data/guide/channelGuide';
import { useNowNext } from '@/data/guide/epgNow';
import { warmTable } from '@/data/guide/epgTables';
import { waitForWorkIdle } from '@/data/workIdle';
import { ignoresClicks } from '@/native/onClick';
import { techBadges } from '@/playback/badges';
import { episodeText } from '@/playback/episodeText';
import { currentItem } from '@/playback/playerState';
import type { Replay } from '@/playback/request';
import { usePlaying } from '@/playback/usePlaying';
import { Chip } from '@/tv/ui/Chip';
import { LogoBox } from '@/tv/ui/LogoBox';
import { lineShadow, shadow } from '@/tv/ui/shadow';
import { text, theme, tvMetrics, tvType } from '@/tv/ui/theme';
import { useSettled } from '@/tv/ui/useSettled';
import { FilmControls } from './FilmControls';

/**
 * How long a channel must stay before its full guide is asked for, so that quick zapping does not
 * ask for each channel on the way.
 */
const GUIDE_DELAY_MS = 300;

/** What is playing, over the picture. */
export function Osd() {
  const channel = usePlaying((state) => state.channel);
  const replay = usePlaying((state) => state.replay);
  // Checked before the channel, so a replay gets the film controls even if the state also holds a
  // channel.
  if (replay) return <ReplayInfo {...replay} />;
  return channel ? <ChannelInfo channel={channel} /> : <FilmInfo />;
}

function ChannelInfo({ channel }: { channel: ChannelDto }) {
  const { t } = useTranslation();
  // One clock for the split into now and next, the progress bar and the minutes left, so the three
  // agree. With 17 minutes and 20 seconds to go the text says 17; past the end it stays at 0.
  const now = useCoarseNow();
  const known = useNowNext(channel);
  // Lags behind channel after a zap. The guide and the warm table below follow this value, not the
  // channel on screen.
  const settled = useSettled(channel, GUIDE_DELAY_MS);
  const { data } = useChannelGuide(settled);
  // The data belongs to the settled channel, so it counts only when that is the one shown;
  // otherwise a zap from 5 to 6 would put the programmes of 5 under the name of 6. Until then the
  // known pair is used, or two nulls. Once the guide counts it decides alone, even if it has no
  // current programme.
  const { now: current, next } =
    (settled === channel && data && splitNowNext(data, now)) || (known ?? NOTHING);
  useWarmTable(settled);
  return (
    <View style={styles.bottom} {...ignoresClicks} testID="channel-info">
      <View style={styles.line}>
        <LogoBox url={channel.logoUrl} name={channel.name} size={46} />
        <Text style={styles.number}>{channel.number ?? '—'}</Text>
        <Text numberOfLines={1} style={styles.channel}>
          {channel.name}
        </Text>
        <Badges />
      </View>
      <View style={styles.line}>
        <Text numberOfLines={1} style={[styles.programme, !current && styles.dim]}>
          {current?.title ?? t('player.noProgramme')}
        </Text>
        {current && (
          <>
            <View style={styles.track}>
              <View style={[styles.fill, { width: `${programProgress(current, now)}%` }]} />
            </View>
            <Text style={styles.small}>
              {t('player.minutesLeft', {
                n: Math.max(0, Math.round((Date.parse(current.stop) - now) / 60_000)),
              })}
            </Text>
            <Text style={styles.small}>{clockRange(current.start, current.stop)}</Text>
          </>
        )}
      </View>
      <Text numberOfLines={2} style={[styles.small, styles.description]}>
        {current?.description}
      </Text>
      <View style={[styles.line, styles.nextLine]}>
        {next && (
          <>
            <Text style={[styles.small, styles.next]}>{t('player.next')}</Text>
            <Text style={styles.small}>{clockRange(next.start, next.stop)}</Text>
            <Text numberOfLines={1} style={[styles.small, styles.nextTitle]}>
              {next.title}
            </Text>
          </>
        )}
      </View>
    </View>
  );
}

/**
 * Lets the destructuring above work when nothing is known: the panel then says that there is no
 * programme and leaves the next line blank.
 */
const NOTHING = { now: null, next: null };

/** The guide of a channel that the user stays on, for the panels over the picture. */
function useWarmTable(channel: ChannelDto) {
  useEffect(() => {
    // The wait cannot be cancelled, so each run of the effect has its own flag, set when the
    // channel changes or the panel goes away. A wait that ends later then does nothing.
    let isLeft = false;
    void waitForWorkIdle().then(() => !isLeft && warmTable(channel));
    return () => {
      isLeft = true;
    };
  }, [channel]);
}

/**
 * Gets the replay's fields as props from Osd. The title may shrink to leave room for the chip
 * beside it.
 */
function ReplayInfo({ channel, programme }: Replay) {
  const { t } = useTranslation();
  return (
    <FilmLayer>
      <View style={styles.line}>
        <Text numberOfLines={1} style={[styles.title, styles.shrinks]}>
          {programme.title}
        </Text>
        <Chip tone="gold" label={t('player.catchup')} />
      </View>
      <Text numberOfLines={1} style={styles.episode}>
        {`${channel.name} · ${clockRange(programme.start, programme.stop)}`}
      </Text>
    </FilmLayer>
  );
}

/**
 * Also serves episodes. With no current item the title stays empty, but the layer and its controls
 * are still drawn.
 */
function FilmInfo() {
  const item = usePlaying(currentItem);
  // The field epLabel tells an episode from a film; without it the text is empty and its line is
  // left out.
  const episode = item && 'epLabel' in item ? episodeText(item) : '';
  // For an episode the series name is the title and the episode has its own line below. An empty
  // series name falls back to the item's own title.
  const title = (item && 'seriesName' in item && item.seriesName) || item?.title;
  return (
    <FilmLayer>
      <Text numberOfLines={1} style={styles.title}>
        {title}
      </Text>
      {!!episode && (
        <Text numberOfLines={1} style={styles.episode}>
          {episode}
        </Text>
      )}
    </FilmLayer>
  );
}

/**
 * Two separate boxes pinned to the top and bottom edges, so a longer title does not push the
 * controls.
 */
const FilmLayer = ({ children }: { children: ReactNode }) => (
  <>
    <View style={styles.top} {...ignoresClicks}>
      {children}
      <Badges />
    </View>
    <View style={styles.bottom} {...ignoresClicks}>
      <FilmControls />
    </View>
  </>
);

/**
 * Each badge's text is also its key, so techBadges must not return the same text twice.
 */
function Badges() {
  const { t } = useTranslation();
  // Picture and audio are selected one by one, so other changes in the player state do not draw
  // the badges again.
  const picture = usePlaying((state) => state.picture);
  const audio = usePlaying((state) => state.audio);
  return (
    <View style={styles.badges}>
      {techBadges({ picture, audio }, t).map((badge) => (
        <Text key={badge} style={styles.badge}>
          {badge}
        </Text>
      ))}
    </View>
  );
}

const { colors, fonts } = theme;
const SMALL_LINE = 19;

const styles = StyleSheet.create({
  top: {
    position: 'absolute',
    top: tvMetrics.overscanY,
    left: tvMetrics.overscanX,
    right: tvMetrics.overscanX,
    gap: 6,
  },
  bottom: {
    position: 'absolute',
    left: tvMetrics.overscanX,
    right: tvMetrics.overscanX,
    bottom: tvMetrics.overscanY + 8,
    gap: 8,
  },
  line: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  number: {
    color: colors.accent,
    fontFamily: fonts.mono,
    fontSize: tvType.page,
    fontWeight: '700',
    ...shadow,
  },
  channel: { ...text.detailTitle, flexShrink: 1, ...shadow },
  programme: { ...text.heading, flexShrink: 1, ...shadow },
  dim: { color: colors.textSecondary, fontWeight: '400' },
  track: { width: 120, height: 3, borderRadius: 2, backgroundColor: 'rgba(255,255,255,0.25)' },
  fill: { height: 3, borderRadius: 2, backgroundColor: colors.accent },
  small: { ...text.small, flexShrink: 0, color: 'rgba(255,255,255,0.8)', lineHeight: SMALL_LINE, ...shadow },
  // Both come late, so their places are kept: nothing moves.
  description: { maxWidth: '72%', height: 2 * SMALL_LINE },
  nextLine: { height: SMALL_LINE },
  next: { color: colors.accent, fontWeight: '700' },
  nextTitle: { flexShrink: 1, color: colors.textPrimary },
  title: { ...text.detailTitle, ...lineShadow },
  shrinks: { flexShrink: 1 },
  episode: { ...text.body, ...lineShadow },
  badges: { flexDirection: 'row', gap: 6 },
  badge: {
    paddingHorizontal: 6,
    paddingVertical: 1,
    borderRadius: 5,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: 'rgba(255,255,255,0.35)',
    backgroundColor: 'rgba(0,0,0,0.45)',
    color: colors.textPrimary,
    fontFamily: fonts.mono,
    fontSize: tvType.caption,
    fontWeight: '700',
  },
});
