/*
 * The page of the guide: header, day chips, grid and info bar, with the group picker and the
 * programme sheet over them on demand. It waits until there are channels and the favorites are
 * known, and only then mounts the part that opens the store. From there the clock's ticks are
 * passed on to the store, and a return to the page resumes it. Day and cursor live in that store,
 * the two overlays in local state, and the reminders reach all cells through context.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { useCoarseNow } from '@/app/clocks';
import { useCatalogStore } from '@/data/catalog/catalogStore';
import { clockText, dayText } from '@/data/clockText';
import { dayBounds } from '@/data/guide/days';
import { useReminded } from '@/data/guide/reminded';
import { besideNumber, emptyGroupKey, useGroupName } from '@/data/live/groupTexts';
import type { LiveGroup } from '@/data/live/liveGroups';
import { NoLibrary } from '@/tv/shell/NoLibrary';
import { ChipRow, DAY_CHIP_WIDTH } from '@/tv/ui/ChipRow';
import { FocusFill } from '@/tv/ui/FocusFill';
import { ChevronRight } from '@/tv/ui/icons';
import { StateMessage } from '@/tv/ui/StateMessage';
import { text, theme, tvMetrics } from '@/tv/ui/theme';
import { useFavoritesKnown } from '@/tv/ui/useBeginningKnown';
import { GuideGrid } from './GuideGrid';
import { followClock, openGuide, resumeGuide, showDay, useGuide } from './guideState';
import { InfoBar } from './InfoBar';
import { LanePicker } from './LanePicker';
import { chooseLane, useLanes } from './lanes';
import { type Chosen, ProgrammeSheet } from './ProgrammeSheet';
import { Reminded } from './Reminded';

/** What is on, was on and comes, for all channels of a group. */
export function TvGuide() {
  const { t } = useTranslation();
  // Selects a boolean and not the list, so a changed catalog matters here only when the first
  // channel comes or the last one goes.
  const hasChannels = useCatalogStore(({ indexes }) => indexes.sortedChannels.length > 0);
  const isKnown = useFavoritesKnown();
  // Comes before the wait for the favorites, so an empty catalog gets its message at once. The
  // hooks stay above it, as their order may not change between draws.
  if (!hasChannels) return <NoLibrary title={t('tv.guide.title')} body={t('livetv.empty')} />;
  return isKnown ? <Guide /> : <StateMessage loading message={t('common.loading')} />;
}

function Guide() {
  const { t } = useTranslation();
  const { lanes, lane, channels } = useLanes();
  const reminded = useReminded();
  const [isPicking, setPicking] = useState(false);
  const [chosen, setChosen] = useState<Chosen | null>(null);

  const now = useCoarseNow();
  // The time of the last tick, because followClock needs the old and the new one. Both are equal
  // on the first run, when the layout effect below has already opened the store: layout effects
  // run before ordinary ones.
  const before = useRef(now);
  useEffect(() => {
    followClock(before.current, now);
    before.current = now;
  }, [now]);
  // A ref keeps its value when effects run again, so the store is opened on the first run and
  // resumed on later ones. In a layout effect this happens before the page is painted.
  const isOpen = useRef(false);
  // Effects of the layout run again whenever a page comes back to the front.
  useLayoutEffect(() => {
    if (isOpen.current) resumeGuide(Date.now());
    else openGuide(Date.now());
    isOpen.current = true;
  }, []);

  // The grid's key is the lane, so another lane gets a new grid that carries over no local state.
  // An empty group replaces grid and bar with a text, while the header stays and lets another
  // group be picked.
  return (
    <Reminded value={reminded}>
      <View style={styles.page}>
        <Header lane={lane} count={channels.length} now={now} onPick={() => setPicking(true)} />
        <DayChips now={now} />
        {channels.length > 0 ? (
          <>
            <GuideGrid key={lane.id} channels={channels} onChoose={setChosen} />
            <InfoBar />
          </>
        ) : (
          <Text style={styles.empty}>{t(emptyGroupKey(lane.id))}</Text>
        )}
        {isPicking && (
          <LanePicker
            lanes={lanes}
            lane={lane}
            onPick={({ id }) => {
              // Closing comes first, so that picking the lane that already shows does just that
              // and nothing else.
              setPicking(false);
              if (id === lane.id) return;
              chooseLane(id);
              // Keeps the day across lanes: with tomorrow in view, offset 1, the new lane shows
              // tomorrow too. The offset is read at the pick, so the page need not subscribe to
              // the view.
              showDay(useGuide.getState().view.offset, Date.now());
            }}
            onClose={() => setPicking(false)}
          />
        )}
        {chosen && <ProgrammeSheet chosen={chosen} onClose={() => setChosen(null)} />}
      </View>
    </Reminded>
  );
}

type HeaderProps = { lane: LiveGroup; count: number; now: number; onPick: () => void };

function Header({ lane, count, now, onPick }: HeaderProps) {
  const { t } = useTranslation();
  // The hook returns a function, which is called right away. A lane without a category passes
  // undefined as the name.
  const name = useGroupName()(lane.id, lane.category?.name);
  return (
    <View style={styles.header}>
      <Text style={text.page}>{t('tv.guide.title')}</Text>
      <FocusFill radius={theme.radius.pill} onPress={onPick} place={styles.lanePlace} style={styles.lane}>
        {({ ink }) => (
          <>
            <Text numberOfLines={1} style={[styles.laneName, ink]}>
              {`${besideNumber(name)}  ·  ${count}`}
            </Text>
            <View style={styles.caret}>
              <ChevronRight size={12} color={ink?.color ?? theme.colors.textSecondary} />
            </View>
          </>
        )}
      </FocusFill>
      <Text style={styles.clock}>{clockText(now)}</Text>
    </View>
  );
}

/**
 * Counted from today, which is 0.
 */
const DAY_OFFSETS = [-2, -1, 0, 1, 2];

/**
 * Chips are known by offset and not by date, so after midnight the same chips get the labels of
 * the new days. The ids are texts, "-1" for instance, and are turned back into numbers on
 * selection.
 */
function DayChips({ now }: { now: number }) {
  const { t, i18n } = useTranslation();
  const shown = useGuide(({ view }) => view.offset);
  return (
    <ChipRow
      width={DAY_CHIP_WIDTH}
      items={DAY_OFFSETS.map((offset) => ({
        id: `${offset}`,
        label: dayText(dayBounds(offset, now).startMs, now, i18n.language, t),
        selected: offset === shown,
      }))}
      onItemSelect={({ id }) => showDay(Number(id), Date.now())}
      testID="guide-days"
    />
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, paddingHorizontal: tvMetrics.overscanX, paddingVertical: tvMetrics.overscanY },
  header: { height: 44, flexDirection: 'row', alignItems: 'center', gap: 14 },
  lanePlace: { maxWidth: 250 },
  lane: {
    height: 30,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 14,
    backgroundColor: theme.colors.control,
  },
  laneName: { ...text.small, flexShrink: 1, color: theme.colors.textPrimary, fontWeight: '600' },
  caret: { transform: [{ rotate: '90deg' }] },
  clock: { ...text.section, marginLeft: 'auto', fontFamily: theme.fonts.mono },
  empty: { ...text.body, flex: 1, paddingTop: 24, color: theme.colors.textSecondary },
});
