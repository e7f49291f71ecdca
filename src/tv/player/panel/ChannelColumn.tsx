/*
 * Draws the channels of one group as a list and reports focus, choice and leaving at either side
 * to its parent. Focus and scrolling also tell the guide window which index the list has reached.
 * The followed and playing marks go through ChannelMarks and not through the function that draws a
 * row.
 */
import { useMemo, useState } from 'react';
import { StyleSheet } from 'react-native';
import type { ChannelDto } from '@/api/contracts/catalog';
import { useGuideWindow } from '@/data/live/guideWindow';
import { FocusList } from '@/native/list/FocusList';
import { ChannelMarks, ChannelRow } from '@/tv/ui/ChannelRow';
import { tvMetrics } from '@/tv/ui/theme';

type ChannelColumnProps = {
  channels: readonly ChannelDto[];
  followed: ReadonlySet<string>;
  playingId: string | null;
  /** It begins at the one that plays. */
  startsAtPlaying: boolean;
  covered: boolean;
  onFocus: (channel: ChannelDto) => void;
  onWatch: (index: number) => void;
  onExitLeft: () => void;
  onExitRight: () => void;
};

export function ChannelColumn(props: ChannelColumnProps) {
  const { channels, followed, playingId, startsAtPlaying, covered } = props;
  // Kept from the first draw, so a change of the playing channel doesn't move the start. A new key
  // from the parent begins anew.
  const [startId] = useState(startsAtPlaying ? (playingId ?? undefined) : undefined);
  // Keeps the same object until one of the two changes.
  const marks = useMemo(() => ({ followed, playingId }), [followed, playingId]);
  const showGuideAround = useGuideWindow('panel', channels, !covered);
  return (
    <ChannelMarks value={marks}>
      <FocusList
        items={channels}
        lineSize={tvMetrics.channelRowHeight}
        drawItem={drawChannel}
        covered={covered}
        startId={startId}
        onItemFocus={({ index }) => {
          showGuideAround(index);
          props.onFocus(channels[index]!);
        }}
        onScroll={showGuideAround}
        onItemSelect={({ index }) => props.onWatch(index)}
        onExitLeft={props.onExitLeft}
        onExitRight={props.onExitRight}
        style={styles.list}
        testID="panel-channels"
      />
    </ChannelMarks>
  );
}

const drawChannel = (channel: ChannelDto, focused: boolean) => (
  <ChannelRow isNarrow channel={channel} focused={focused} />
);

/**
 * The room for rows, which the list rounds down to whole ones: 440 with rows of 50 would give 8
 * rows, 400 high.
 */
const HEIGHT = tvMetrics.screen.height - 2 * tvMetrics.overscanY - 26;

const styles = StyleSheet.create({
  /** No row is cut. */
  list: { height: tvMetrics.channelRowHeight * Math.floor(HEIGHT / tvMetrics.channelRowHeight) },
});
