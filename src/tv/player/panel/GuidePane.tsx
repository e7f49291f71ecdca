/*
 * Shows one channel's actions, a row of day chips and the programmes of the chosen day. The day
 * offset ties them together: focusing a chip sets it, the entries are read by it, and it is part
 * of the key of DayProgrammes, so each day gets a fresh list. The day's table is asked for only
 * after a delay.
 */
import { type Ref, useEffect, useMemo, useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import type { ChannelDto } from '@/api/contracts/catalog';
import { channelRef } from '@/data/channels';
import { useDayChoices } from '@/data/guide/dayChoices';
import { deactivateTable, ensureDay, ensureNearbyTables, useDayEntries } from '@/data/guide/epgTables';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import type { FocusGuideRef } from '@/native/focus/types';
import { ChipRow, DAY_CHIP_WIDTH } from '@/tv/ui/ChipRow';
import { text } from '@/tv/ui/theme';
import { ActionRow } from './ActionRow';
import { DayProgrammes } from './DayProgrammes';

/** A channel that is only passed by isn't asked for its day. */
const LOAD_MS = 350;

/** While it has the focus. */
export const WIDE_GUIDE = 448;

type GuidePaneProps = {
  channel: ChannelDto;
  /** The list that it stands in. */
  channels: readonly ChannelDto[];
  /** It has the focus. */
  isWide: boolean;
  covered: boolean;
  /** Each new number begins anew, at what is on now. */
  visit: number;
  /**
   * The parent owns this ref and the next, and moves the focus through them when the guide is
   * entered.
   */
  actions: Ref<FocusGuideRef>;
  programmes: Ref<FocusGuideRef>;
  onFocus: () => void;
  onWatch: () => void;
};

/** What can be done with a channel, and its programmes day by day. */
export function GuidePane(props: GuidePaneProps) {
  const { channel, channels, isWide, covered, visit } = props;
  // Names one stay at one channel. A choice made under another name is ignored, so the offset is 0
  // in the very draw that brings the new channel or visit: day 2 chosen at visit 0 no longer
  // counts at visit 1.
  const place = `${channelRef(channel)} ${visit}`;
  const [chosen, setChosen] = useState({ place, offset: 0 });
  const offset = chosen.place === place ? chosen.offset : 0;
  useLoadedDays(channel, channels);
  const entries = useDayEntries(channel, offset);
  return (
    <TVFocusGuideView onFocusWithin={props.onFocus} style={[styles.pane, isWide && styles.wide]}>
      <Text numberOfLines={1} style={styles.title}>
        {channel.name}
      </Text>
      <TVFocusGuideView ref={props.actions} autoFocus>
        <ActionRow channel={channel} covered={covered} />
      </TVFocusGuideView>
      <TVFocusGuideView autoFocus style={styles.day}>
        <ChipRow
          isOverPicture
          items={useDayChips(channel, offset)}
          width={DAY_CHIP_WIDTH}
          onItemFocus={({ id }) => setChosen({ place, offset: Number(id) })}
          testID="panel-days"
        />
        <DayProgrammes
          key={`${place} ${offset}`}
          guide={props.programmes}
          channel={channel}
          isToday={offset === 0}
          entries={entries}
          covered={covered}
          onWatch={props.onWatch}
        />
      </TVFocusGuideView>
    </TVFocusGuideView>
  );
}

function useLoadedDays(channel: ChannelDto, channels: readonly ChannelDto[]) {
  useEffect(() => {
    const timer = setTimeout(() => {
      ensureDay(channel);
      void ensureNearbyTables(channels, channels.indexOf(channel));
    }, LOAD_MS);
    // A channel left within the delay asks for nothing. A new channels array starts the wait
    // again, too.
    return () => clearTimeout(timer);
  }, [channel, channels]);
  // Kept apart from the effect above, with no dependencies, so that it runs at unmount and not at
  // each change of channel.
  useEffect(() => deactivateTable, []);
}

function useDayChips(channel: ChannelDto, selected: number) {
  const days = useDayChoices(channel);
  // Compared as text because the chip ids are strings: '1' is offset 1, and focusing the chip
  // turns it back with Number.
  return useMemo(() => days.map((day) => ({ ...day, selected: day.id === `${selected}` })), [days, selected]);
}

const styles = StyleSheet.create({
  pane: { width: 346 },
  wide: { width: WIDE_GUIDE },
  title: { ...text.caption, fontWeight: '700', height: 26 },
  day: { flex: 1, marginTop: 10 },
});
