/*
 * Draws one programme with its time, title and what can be done with it. The state of the row
 * decides the marks and the button, and the actions come from a context that the list provides.
 * Rows are memoized, so one is drawn again when its row object or the actions change, and the live
 * one also by its own clock.
 */
import { createContext, memo, use } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { EpgEntryDto } from '@/api/contracts/guide';
import { useCoarseNow } from '@/app/clocks';
import { clockText } from '@/data/clockText';
import type { ProgrammeRow as Row } from '@/data/guide/programmeRows';
import { LineIcon } from '@/drawings/LineIcon';
import { Path } from '@/native/Svg';
import { Touchable } from '@/native/touch/Touchable';
import { Chip } from '@/phone/ui/Chip';
import { BellIcon } from '@/phone/ui/icons';
import { ProgrammeProgress } from '@/phone/ui/ProgrammeProgress';
import { colors, mtype, space, TOUCH, text } from '@/phone/ui/theme';

/**
 * Used both for the style of the row and for the size that `ProgrammeList` reports, so the two
 * can't drift apart. Time, title and the progress bar of the live row must fit into it.
 */
export const PROGRAMME_HEIGHT = 66;

/** What can be done with a programme. Beside the list, or each row would redraw with it. */
export const ProgrammeActions = createContext<{
  /** Without it, what is on can't be pressed: it is being watched. */
  watch?: () => void;
  replay: (programme: EpgEntryDto) => void;
  remind: (programme: EpgEntryDto) => void;
  /** When the one that is seen again began. Without it, what is on is being watched. */
  replayedStart?: string;
} | null>(null);

/**
 * A plain function outside any component, so the list can be handed the same one each time. The
 * hooks are in the component it returns.
 */
export const drawProgramme = (row: Row) => <ProgrammeRow row={row} />;

/**
 * Compares the row by identity, which is why the list takes care to keep unchanged rows the same.
 */
const ProgrammeRow = memo(function ProgrammeRow({ row: { entry, state } }: { row: Row }) {
  const { t } = useTranslation();
  // The context is null by default, so a row outside `ProgrammeActions` throws here.
  const { watch, replay, remind, replayedStart } = use(ProgrammeActions)!;
  const isOn = state === 'live';
  // During a replay the mark belongs to the programme that began at `replayedStart`, even though
  // another is live. That other one keeps its chip and progress bar, which follow `isOn`.
  const isWatched = replayedStart ? entry.start === replayedStart : isOn;
  const isReminded = state === 'reminded';
  // Only the live row asks with true, and only there is `at` used, for the progress bar.
  const at = useCoarseNow(isOn);
  // Built once for both wrappers below, so the row looks the same whether it can be pressed or
  // not.
  const texts = (
    <>
      <View style={styles.texts}>
        <Text style={[styles.time, isWatched && styles.accent]}>{clockText(entry.start)}</Text>
        <Text
          numberOfLines={1}
          style={[styles.title, state === 'over' && styles.over, isWatched && styles.strong]}
        >
          {entry.title}
        </Text>
        {isOn && <ProgrammeProgress programme={entry} at={at} />}
      </View>
      {isOn && <Chip tone="danger" label={t('player.live')} />}
    </>
  );
  // The buttons stand beside the pressable part, not in it, so a press on one doesn't also start
  // watching. A row has one state and so one button at most: `replay` plays it again, `future` and
  // `reminded` share the bell, and `over` has none.
  return (
    <View style={[styles.row, isWatched && styles.watched]}>
      {isOn && watch ? (
        <Touchable onPress={watch} style={styles.main}>
          {texts}
        </Touchable>
      ) : (
        <View style={styles.main}>{texts}</View>
      )}
      {state === 'replay' && (
        <Touchable label={t('m.player.catchupPlay')} onPress={() => replay(entry)} style={styles.button}>
          <ReplayIcon />
        </Touchable>
      )}
      {(isReminded || state === 'future') && (
        <Touchable
          label={t(isReminded ? 'm.player.removeReminder' : 'm.player.setReminder')}
          onPress={() => remind(entry)}
          style={styles.button}
        >
          <BellIcon size={20} filled={isReminded} color={isReminded ? colors.accent : colors.textSecondary} />
        </Touchable>
      )}
    </View>
  );
});

/**
 * The ring starts at (2, 12) and closes with two half circles of radius 10 around (12, 12). The
 * triangle runs from 7.8 to 16.2 in height, so it is centred on 12 as well.
 */
const ReplayIcon = () => (
  <LineIcon size={30} weight={1.5} color={colors.textSecondary}>
    <Path strokeDasharray="3 3" strokeLinecap="butt" d="M2 12a10 10 0 1 0 20 0 10 10 0 1 0-20 0" />
    <Path fill={colors.live} stroke="none" d="M9.6 7.8v8.4L17 12Z" />
  </LineIcon>
);

/**
 * `main` takes the full height of the row, so the live programme can be pressed anywhere beside
 * the buttons, not just on its texts.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', height: PROGRAMME_HEIGHT, paddingRight: space.sm },
  watched: { backgroundColor: colors.surface },
  main: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    minWidth: 0,
    height: '100%',
    paddingLeft: space.md,
  },
  texts: { flex: 1, minWidth: 0 },
  time: { ...text.figures, color: colors.textSecondary, fontSize: mtype.sub, fontWeight: '500' },
  accent: { color: colors.accent },
  title: { ...text.body, marginTop: 2 },
  strong: { color: colors.accent, fontWeight: '700' },
  over: { color: colors.textSecondary },
  button: { width: TOUCH + space.xs, height: TOUCH, alignItems: 'center', justifyContent: 'center' },
});
