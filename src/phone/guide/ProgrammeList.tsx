/*
 * Loads a day of programmes for a channel and lists them, with the one before the live one at the
 * top. The entries become rows with a state, which depends on the reminders and the time, and the
 * rows are drawn by `drawProgramme`. What a press does reaches them through the `ProgrammeActions`
 * context, not through the rows. As time moves on, the table is asked for again and the rows are
 * worked out anew.
 */
import { useEffect, useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import type { ChannelDto } from '@/api/contracts/catalog';
import type { EpgEntryDto } from '@/api/contracts/guide';
import { localDate, useCoarseNow } from '@/app/clocks';
import { useSteady } from '@/app/useSteady';
import { deactivateTable, ensureDay, retryTable, useDayEntries, useTableError } from '@/data/guide/epgTables';
import { programmeRows } from '@/data/guide/programmeRows';
import { useReminded } from '@/data/guide/reminded';
import { useSameItems } from '@/data/sameItems';
import { ScrollList } from '@/native/list/ScrollList';
import { showMessage } from '@/phone/shell/Message';
import { FailedState } from '@/phone/ui/EmptyState';
import { colors, space, text } from '@/phone/ui/theme';
import { toggleProgrammeReminder } from '@/playback/programmeActions';
import { drawProgramme, PROGRAMME_HEIGHT, ProgrammeActions } from './ProgrammeRow';

export type ProgrammeListProps = {
  channel: ChannelDto;
  /** What is on was pressed. Without it, that can't be. */
  onWatch?: () => void;
  onReplay: (programme: EpgEntryDto) => void;
  /** The programme that is seen again. */
  replayed?: EpgEntryDto;
};

/** One day of a channel, beginning at what is on. Another day is another list: give it a `key`. */
export function ProgrammeList(props: ProgrammeListProps & { offset: number }) {
  const { channel, offset, onWatch, onReplay, replayed } = props;
  const { t } = useTranslation();
  // One clock for the states of the rows, for asking again, and for the date that is the `key` of
  // the list.
  const now = useCoarseNow();
  // Missing and empty differ: without entries the day is still on its way, an empty one has no
  // programmes.
  const entries = useDayEntries(channel, offset);
  const error = useTableError(channel);
  // biome-ignore lint/correctness/useExhaustiveDependencies: what has grown old is asked for again
  useEffect(() => ensureDay(channel), [channel, now]);
  // Returns the function without calling it, so it runs when the list goes away. When another day
  // replaces this list, React runs this cleanup first and then `ensureDay` of the new one.
  useEffect(() => deactivateTable, []);

  const reminded = useReminded();
  // The inner memo builds new rows whenever the time moves. `useSameItems` is there so that rows
  // which didn't change can stay the same objects, on which the `memo` of a row depends.
  const rows = useSameItems(
    useMemo(() => programmeRows(entries ?? [], channel, reminded, now), [entries, channel, reminded, now]),
  );
  // This function exists even without `onWatch`, so it can't tell whether watching is possible.
  // `canWatch` does that.
  const watch = useSteady(() => onWatch?.());
  const replay = useSteady(onReplay);
  const canWatch = !!onWatch;
  // Only the start, a plain text: a new object for the same programme doesn't change the actions.
  const replayedStart = replayed?.start;
  // A new value here redraws each row on show, past its `memo`. Hence nothing that changes with
  // the clock may go in.
  const actions = useMemo(
    () => ({
      watch: canWatch ? watch : undefined,
      replay,
      remind: (programme: EpgEntryDto) => remind(channel, programme),
      replayedStart,
    }),
    [canWatch, watch, replay, channel, replayedStart],
  );

  // Only with no rows is there anything to explain, so rows already there stay in sight when a
  // later load fails. The error is asked for before the missing entries, or a failed first load
  // would spin without end.
  if (rows.length === 0) {
    if (error)
      return <FailedState title={t('player.guideError')} error={error} onRetry={() => retryTable(channel)} />;
    if (!entries) return <ActivityIndicator size="large" color={colors.accent} style={styles.instead} />;
    return (
      <View style={styles.instead}>
        <Text style={text.small}>{t('player.noProgramme')}</Text>
      </View>
    );
  }
  // The list starts one row earlier, so that what has just ended is seen too. With the live one at
  // 3 it starts at row 2. At 0, or with none live (-1), there is no such row, and the list gets no
  // `startId`.
  const onAir = rows.findIndex(({ state }) => state === 'live');
  return (
    <ProgrammeActions value={actions}>
      <ScrollList
        key={localDate(now)} // at midnight, another day begins
        items={rows}
        sizeOf={programmeHeight}
        drawItem={drawProgramme}
        startId={rows[onAir - 1]?.id}
        label={t('player.guide')}
      />
    </ProgrammeActions>
  );
}

/**
 * Stands outside the component, so that the list gets the same function at each draw.
 */
const programmeHeight = () => PROGRAMME_HEIGHT;

/**
 * Speaks up only when it didn't work.
 */
async function remind(channel: ChannelDto, programme: EpgEntryDto) {
  const { isDone, textKey } = await toggleProgrammeReminder(channel, programme);
  if (!isDone) showMessage(textKey);
}

const styles = StyleSheet.create({
  instead: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: space.lg },
});
