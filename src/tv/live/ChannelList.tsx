/*
 * Shows one group's channels as a focusable list and passes focus, OK and long OK up to its parent
 * with the channel and its index. The followed set and the playing id go round the rows through
 * ChannelMarks, so drawItem can stay one constant function.
 */
import { useMemo } from 'react';
import { StyleSheet } from 'react-native';
import type { ChannelDto } from '@/api/contracts/catalog';
import { useGuideWindow } from '@/data/live/guideWindow';
import { FocusList } from '@/native/list/FocusList';
import { ChannelMarks, ChannelRow } from '@/tv/ui/ChannelRow';
import { listHeight, tvMetrics } from '@/tv/ui/theme';

type ChannelListProps = {
  channels: readonly ChannelDto[];
  followed: ReadonlySet<string>;
  playingId: string | null;
  covered: boolean;
  onFocusChannel: () => void;
  onWatch: (channel: ChannelDto, index: number) => void;
  onOptions: (channel: ChannelDto, index: number) => void;
};

export function ChannelList(props: ChannelListProps) {
  const { channels, followed, playingId, covered, onFocusChannel, onWatch, onOptions } = props;
  // The same object is kept until one of the two changes, so other renders, such as a change of
  // covered, give ChannelMarks no new value.
  const marks = useMemo(() => ({ followed, playingId }), [followed, playingId]);
  const showGuideAround = useGuideWindow('live', channels, !covered);
  return (
    <ChannelMarks value={marks}>
      <FocusList
        items={channels}
        lineSize={tvMetrics.channelRowHeight}
        drawItem={drawChannel}
        covered={covered}
        onItemFocus={({ index }) => {
          // Only focus tells the parent that the user is here; scrolling just moves the guide
          // window.
          onFocusChannel();
          showGuideAround(index);
        }}
        onScroll={showGuideAround}
        onItemSelect={({ index }) => onWatch(channels[index]!, index)}
        onItemLongSelect={({ index }) => onOptions(channels[index]!, index)}
        style={styles.list}
        testID="channels"
      />
    </ChannelMarks>
  );
}

const drawChannel = (channel: ChannelDto, focused: boolean) => (
  <ChannelRow channel={channel} focused={focused} />
);

const styles = StyleSheet.create({ list: { height: listHeight(tvMetrics.channelRowHeight) } });
