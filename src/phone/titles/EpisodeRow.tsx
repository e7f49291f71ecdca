/*
 * Draws one episode of a series as a row that plays it when tapped: a still with its watched mark
 * and progress bar, and beside it the name, a status line and the overview. The row keeps no state
 * of its own. What was seen, how far it got and whether it is being prepared all come in as props,
 * and the tap hands the same episode object back through `onPlay`.
 */
import { memo } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { EpisodeDto } from '@/api/contracts/catalog';
import type { TraktLook } from '@/data/links/traktLook';
import { WATCHED_PERCENT } from '@/data/titles/nextUp';
import { minutesLeft, type Progress } from '@/data/titles/progress';
import { LongText } from '@/native/LongText';
import { Touchable } from '@/native/touch/Touchable';
import { Poster } from '@/phone/ui/Poster';
import { colors, mradius, space, text } from '@/phone/ui/theme';
import { WatchedMark } from './WatchedMark';

/**
 * The row is fixed to this height whatever its texts hold, so the line limits below have to keep
 * them within it.
 */
export const EPISODE_HEIGHT = 92;

type EpisodeRowProps = {
  episode: EpisodeDto;
  /**
   * Null where no progress is known; the row then shows neither a bar nor the minutes left.
   */
  progress: Progress | null;
  isSeen: boolean;
  look: TraktLook;
  /** It is about to play. */
  isPrepared: boolean;
  onPlay: (episode: EpisodeDto) => void;
};

/**
 * Memoised, so it is drawn again only when a prop changes identity. `onPlay` and `progress` should
 * therefore stay the same objects between renders of the page.
 */
export const EpisodeRow = memo(function EpisodeRow(props: EpisodeRowProps) {
  const { episode, progress, isSeen, look, isPrepared, onPlay } = props;
  const { season: s, episode: e, title, overview, stillUrl } = episode;
  const { t } = useTranslation();
  // `||` also catches an empty title, which then reads as the numbered episode.
  const name = title || t('m.series.episode', { n: e });
  // Only a start that isn't finished counts: 0 percent and anything from `WATCHED_PERCENT` up give
  // null.
  const begun = progress && progress.percent > 0 && progress.percent < WATCHED_PERCENT ? progress : null;
  const left = begun && minutesLeft(begun);
  // Parts that don't apply are null, false or 0, and `filter(Boolean)` drops them before joining,
  // so no separator is left over. Zero minutes left are not shown either.
  const label = [
    t('tv.detail.epLabel', { s, e }),
    left && t('tv.detail.minLeft', { count: left }),
    isPrepared && t('common.loading'),
  ];
  return (
    <Touchable
      label={isSeen ? `${name}, ${t('tv.detail.watched')}` : name}
      onPress={() => onPlay(episode)}
      style={styles.row}
    >
      <View style={styles.still}>
        <Poster url={stillUrl} label={`${e}`} artWidth={2 * STILL.width} />
        {isSeen && (
          <View style={styles.mark}>
            <WatchedMark look={look} size={18} />
          </View>
        )}
        {begun && (
          <View style={styles.track}>
            <View style={[styles.progress, { width: `${Math.max(3, begun.percent)}%` }]} />
          </View>
        )}
      </View>
      <View style={styles.texts}>
        <LongText lines={overview ? 1 : 2} style={text.strong}>
          {name}
        </LongText>
        <Text numberOfLines={1} style={styles.label}>
          {label.filter(Boolean).join(' · ')}
        </Text>
        {!!overview && (
          <Text numberOfLines={2} style={styles.overview}>
            {overview}
          </Text>
        )}
      </View>
    </Touchable>
  );
});

/**
 * The art is asked for at twice this width, 256. The bar is at least 3 percent of it, about 4
 * points, so that an episode at 1 percent still shows a beginning.
 */
const STILL = { width: 128, height: 72 };

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', height: EPISODE_HEIGHT, paddingHorizontal: space.md },
  still: { ...STILL, borderRadius: mradius.sm, backgroundColor: colors.surfaceRaised, overflow: 'hidden' },
  mark: {
    position: 'absolute',
    top: 4,
    right: 4,
    padding: 2,
    borderRadius: mradius.sm,
    backgroundColor: 'rgba(11,14,20,0.82)',
  },
  track: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    left: 0,
    height: 3,
    backgroundColor: 'rgba(255,255,255,0.22)',
  },
  progress: { height: 3, backgroundColor: colors.accent },
  texts: { flex: 1, minWidth: 0, marginLeft: 12 },
  label: { ...text.caption, marginVertical: 2, color: colors.accent, fontWeight: '700' },
  overview: { ...text.caption, lineHeight: 15 },
});
