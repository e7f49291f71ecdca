/*
 * Lists a channel's programmes of one day, with the details of one of them below. The entries
 * become rows together with the reminders and a coarse clock, so the live row can change as time
 * passes. Focusing a row makes it the described one; selecting it hands its entry to
 * chooseProgramme along with onWatch. A spinner shows while the entries are null, and a text when
 * the day is empty.
 */
import { type Ref, useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import type { ChannelDto } from '@/api/contracts/catalog';
import type { EpgEntryDto } from '@/api/contracts/guide';
import { useCoarseNow } from '@/app/clocks';
import { useNowNext } from '@/data/guide/epgNow';
import { programmeRows } from '@/data/guide/programmeRows';
import { useReminded } from '@/data/guide/reminded';
import { useSameItems } from '@/data/sameItems';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import type { FocusGuideRef } from '@/native/focus/types';
import { FocusList } from '@/native/list/FocusList';
import { FocusHolder } from '@/tv/ui/StateMessage';
import { text, theme } from '@/tv/ui/theme';
import { ProgrammeDetails } from './ProgrammeDetails';
import { drawProgramme } from './ProgrammeRow';
import { chooseProgramme } from './panelActions';

type DayProgrammesProps = {
  guide: Ref<FocusGuideRef>;
  channel: ChannelDto;
  isToday: boolean;
  /** Null while they are on their way. */
  entries: readonly EpgEntryDto[] | null;
  /**
   * While true, the placeholder for the focus isn't drawn during loading either.
   */
  covered: boolean;
  onWatch: () => void;
};

/** Begins at what is on. */
export function DayProgrammes(props: DayProgrammesProps) {
  const { guide, channel, isToday, entries, covered, onWatch } = props;
  const { t } = useTranslation();
  const now = useCoarseNow();
  const reminders = useReminded();
  // Null entries count as an empty list here; loading and an empty day are told apart only where
  // they are drawn.
  const rows = useSameItems(
    useMemo(() => programmeRows(entries ?? [], channel, reminders, now), [entries, channel, reminders, now]),
  );
  const known = useNowNext(channel)?.now;
  // Null until a row has had the focus. The parent's key changes with channel, visit and day,
  // which resets it.
  const [focusedId, setFocusedId] = useState<string | null>(null);
  // Without a live row the list gets no start id, and the details fall back to the first row.
  const current = rows.find(({ state }) => state === 'live');
  // What is on is known before the rest of its day.
  const onlyNow = isToday && known ? programmeRows([known], channel, reminders, now) : [];
  // The focused row comes first, then the live one, then the first. An id that is no longer among
  // the rows is passed over. While the entries are null there are no rows at all, so only the
  // programme known from elsewhere can be described.
  const described = rows.find(({ id }) => id === focusedId) ?? current ?? rows[0] ?? onlyNow[0];
  return (
    <>
      <TVFocusGuideView ref={guide} style={styles.place}>
        <FocusList
          items={rows}
          lineSize={36}
          drawItem={drawProgramme}
          covered={covered}
          startId={focusedId ?? current?.id}
          onItemFocus={({ id }) => setFocusedId(id)}
          onItemSelect={({ index }) => chooseProgramme(channel, rows[index]!.entry, onWatch)}
          style={styles.list}
          testID="panel-programmes"
        />
        {/* At the edge, as the list will be: Left leads back to the channels. */}
        {entries === null && !covered && <FocusHolder />}
        {entries === null && (
          <View style={styles.instead}>
            <ActivityIndicator color={theme.colors.accent} />
          </View>
        )}
        {entries?.length === 0 && (
          <View style={styles.instead}>
            <Text style={text.small}>{t('player.noProgramme')}</Text>
          </View>
        )}
      </TVFocusGuideView>
      <View style={styles.details}>{described && <ProgrammeDetails {...described} />}</View>
    </>
  );
}

/**
 * The details have a fixed height, so the list keeps its size whether or not there is a programme
 * to describe.
 */
const styles = StyleSheet.create({
  place: { flex: 1, marginTop: 6 },
  list: { flex: 1 },
  instead: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  details: { height: 124, paddingTop: 10 },
});
