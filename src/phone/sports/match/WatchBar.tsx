/*
 * Offers the first channel of a match in a bar at the bottom, with a second button for the rest
 * when there are more. The channels come from useFixtureChannels by the match id. Pressing the
 * name hands that channel to onTuneIn, while the count only calls onMore. With no channel, or once
 * the match is over, there is no bar.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { type MatchChannel, useFixtureChannels } from '@/data/sports/fixtureChannels';
import { useStreamAccess } from '@/data/streams/streamAccess';
import { LongText } from '@/native/LongText';
import { animation } from '@/native/motion';
import { Touchable } from '@/native/touch/Touchable';
import { BAR_HEIGHT } from '@/phone/shell/TabBar';
import { Triangle } from '@/phone/ui/icons';
import { colors, mradius, space, text } from '@/phone/ui/theme';

type WatchBarProps = {
  matchId: string;
  /**
   * Hides the bar even if there are channels for the match.
   */
  isOver: boolean;
  onTuneIn: (channel: MatchChannel) => void;
  /** To all channels that show it. */
  onMore: () => void;
};

/**
 * Under the thumb, wherever the page is scrolled: the channel that is surest to show the match. As high as the bar of
 * the tabs, or it would reach under the player's small window.
 */
export function WatchBar({ matchId, isOver, onTuneIn, onMore }: WatchBarProps) {
  const { t } = useTranslation();
  // The inset is added to the height and again to the padding below, so it makes the bar taller
  // without squeezing the buttons. With an inset of 34 the bar is BAR_HEIGHT + 34 high and keeps
  // 40 free below, 6 of them its own.
  const { bottom } = useSafeAreaInsets();
  const { data: channels = [] } = useFixtureChannels(matchId);
  // Nothing is sorted here, so the order of the list decides which channel is offered. While the
  // list is loading, has failed or is empty, first is undefined. With three channels the second
  // button reads +2, as the first has its own button.
  const [first] = channels;
  // Has to stay above the early return, since hooks must run in the same order on each render.
  // Null stands for no channel yet.
  useStreamAccess(first?.playlistId ?? null); // so that it needn't wait for it
  if (!first || isOver) return null;
  return (
    <View style={[styles.bar, { height: BAR_HEIGHT + bottom, paddingBottom: bottom + 6 }]}>
      <Touchable onPress={() => onTuneIn(first)} style={styles.watch}>
        <Triangle size={18} color={colors.bg} />
        <LongText lines={2} style={styles.name}>
          {first.channelName}
        </LongText>
      </Touchable>
      {channels.length > 1 && (
        <Touchable label={t('matchday.bcMine')} onPress={onMore} style={styles.more}>
          <Text style={text.strong}>+{channels.length - 1}</Text>
        </Touchable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    gap: space.sm,
    paddingTop: 6,
    paddingHorizontal: space.md,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: colors.outline,
    backgroundColor: colors.surface,
    ...animation({ from: { opacity: 0, transform: 'translateY(30px)' } }, 200),
  },
  watch: {
    flex: 1,
    minWidth: 0,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.sm,
    paddingHorizontal: space.md,
    borderRadius: mradius.lg,
    backgroundColor: colors.accent,
  },
  name: { ...text.strong, flexShrink: 1, color: colors.bg, lineHeight: 18 },
  more: {
    minWidth: 56,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: mradius.lg,
    backgroundColor: colors.surfaceRaised,
  },
});
