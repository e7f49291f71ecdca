/*
 * Draws one episode as a checkbox row for marking it watched or not. It holds no state: a tap
 * passes the item to `onToggle`, and the row changes once `isMarked` and `isBusy` come back
 * changed. The right end shows a spinner, the watched mark or an empty ring.
 */
import { memo } from 'react';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import type { TraktLook } from '@/data/links/traktLook';
import type { MarkableEpisode } from '@/data/titles/useSeriesMarks';
import { Touchable } from '@/native/touch/Touchable';
import { colors, space, text } from '@/phone/ui/theme';
import { WatchedMark } from './WatchedMark';

/**
 * `SeriesWatchState` gives this to its list as the size of a row, so the style below must keep to
 * it.
 */
export const MARK_ROW_HEIGHT = 64;

type MarkRowProps = {
  item: MarkableEpisode;
  isMarked: boolean;
  /**
   * While true the row takes no taps, and the spinner hides the mark whether or not it is set.
   */
  isBusy: boolean;
  look: TraktLook;
  /**
   * Called with the item, so that one function can serve all rows and `memo` can skip those that
   * didn't change.
   */
  onToggle: (item: MarkableEpisode) => void;
};

/** An episode, and whether it was watched. */
export const MarkRow = memo(function MarkRow({ item, isMarked, isBusy, look, onToggle }: MarkRowProps) {
  const { t } = useTranslation();
  const { season: s, episode: e, title } = item.episode;
  return (
    <Touchable
      role="checkbox"
      checked={isMarked}
      disabled={isBusy}
      onPress={() => onToggle(item)}
      style={styles.row}
    >
      <View style={styles.texts}>
        <Text style={text.caption}>{t('tv.detail.epLabel', { s, e })}</Text>
        <Text numberOfLines={1} style={text.strong}>
          {title || t('m.series.episode', { n: e })}
        </Text>
      </View>
      {isBusy ? (
        <ActivityIndicator size="small" color={colors.accent} />
      ) : isMarked ? (
        <WatchedMark look={look} size={23} />
      ) : (
        <View style={styles.ring} />
      )}
    </Touchable>
  );
});

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.md,
    height: MARK_ROW_HEIGHT,
    marginHorizontal: space.md,
    paddingRight: space.sm,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: colors.outline,
  },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  ring: { width: 21, height: 21, borderWidth: 1.5, borderColor: colors.outline, borderRadius: 11 },
});
