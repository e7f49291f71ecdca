import { createContext, memo, type ReactNode, use, useCallback, useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet } from 'react-native';
import type { ChannelDto } from '@/api/contracts/catalog';
import { useSteady } from '@/app/useSteady';
import { channelRef } from '@/data/channels';
import { setFollowed, useFollowedChannels } from '@/data/follows';
import { mayRemove, useClosingRows } from '@/data/library/closingRows';
import { useGuideWindow } from '@/data/live/guideWindow';
import { channelSavedAs } from '@/data/savedAs';
import { ScrollList } from '@/native/list/ScrollList';
import { Touchable } from '@/native/touch/Touchable';
import { CHANNEL_ROW_HEIGHT, ChannelRow } from './ChannelRow';
import { StarIcon } from './icons';
import { colors, space, TOUCH } from './theme';

type ChannelListProps = {
  channels: readonly ChannelDto[];
  onChoose: (channel: ChannelDto) => void;
  playingId?: string | null;
  /** The user can save them here. */
  hasStars?: boolean;
  /** A channel leaves them with its star. */
  isFavorites?: boolean;
  /** The channel that it opens at. */
  startId?: string;
  /** Scrolls along before the first one. */
  head?: ReactNode;
  /** `panel` for one that lies over a page which has such a list itself. */
  place?: 'live' | 'panel';
  label: string;
};

/** Channels and what is on, however many. Another group of them is another list: give it a `key`. */
export function ChannelList(props: ChannelListProps) {
  const {
    channels,
    onChoose,
    playingId = null,
    hasStars = false,
    isFavorites = false,
    place = 'live',
    ...list
  } = props;
  const showGuideAround = useGuideWindow(place, channels, true);
  useClosingRows(isFavorites ? channels : NONE); // other groups can have 50,000, and lose none
  const saved = useFollowedChannels();
  const followed = hasStars ? saved : null;
  const hasNumbers = useMemo(() => channels.some(({ number }) => number !== null), [channels]);
  const choose = useSteady(onChoose);
  const marks = useMemo(
    () => ({ choose, playingId, followed, hasNumbers }),
    [choose, playingId, followed, hasNumbers],
  );
  const showGuide = useCallback(
    (from: number, to: number) => showGuideAround((from + to) >> 1),
    [showGuideAround],
  );
  return (
    <Marks value={marks}>
      <ScrollList {...list} items={channels} sizeOf={rowHeight} drawItem={drawChannel} onRest={showGuide} />
    </Marks>
  );
}

const NONE: readonly ChannelDto[] = [];

const rowHeight = () => CHANNEL_ROW_HEIGHT;
const drawChannel = (channel: ChannelDto) => <ListedChannel channel={channel} />;

/** What all rows look at. The list itself mustn't redraw them. */
const Marks = createContext<{
  choose: (channel: ChannelDto) => void;
  playingId: string | null;
  followed: ReadonlySet<string> | null;
  hasNumbers: boolean;
} | null>(null);

const ListedChannel = memo(function ListedChannel({ channel }: { channel: ChannelDto }) {
  const { choose, playingId, followed, hasNumbers } = use(Marks)!;
  const isFollowed = followed?.has(channelRef(channel));
  return (
    <ChannelRow
      channel={channel}
      onPress={choose}
      isPlaying={channel.id === playingId}
      hasNumber={hasNumbers}
      end={isFollowed !== undefined && <ChannelStar channel={channel} isFollowed={isFollowed} />}
    />
  );
});

function ChannelStar({ channel, isFollowed }: { channel: ChannelDto; isFollowed: boolean }) {
  const { t } = useTranslation();
  const toggle = () => {
    if (isFollowed && !mayRemove()) return;
    void setFollowed(channelSavedAs(channel), !isFollowed).catch(() => {}); // the star shows what holds
  };
  return (
    <Touchable
      label={t(isFollowed ? 'm.live.unfavorite' : 'm.live.favorite')}
      pressedOpacity={0.55}
      onPress={toggle}
      style={styles.star}
    >
      <StarIcon size={20} filled={isFollowed} color={isFollowed ? colors.accent : colors.textSecondary} />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  star: { width: TOUCH + space.xs, alignItems: 'center', justifyContent: 'center' },
});
