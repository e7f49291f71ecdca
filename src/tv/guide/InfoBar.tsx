/*
 * Describes what the cursor is on: the programme at its time, or the channel together with what is
 * on now. The cells come from the same store, entries and lookup that the rows use, so bar and
 * grid agree on which programme belongs to a time. An outer part keeps the bar's height even
 * without a channel, and the inner one works out the content.
 */
import { use } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { ChannelDto } from '@/api/contracts/catalog';
import { useCoarseNow } from '@/app/clocks';
import { useChannelDay } from '@/data/guide/channelDay';
import { programmeState } from '@/data/guide/programmes';
import { ReplayGlyph } from '@/drawings/ReplayGlyph';
import { Chip } from '@/tv/ui/Chip';
import { LogoBox } from '@/tv/ui/LogoBox';
import { text, theme } from '@/tv/ui/theme';
import { cellIndexAt, cellsOf } from './cells';
import { useGuide } from './guideState';
import { programmeTime, STATE_CHIPS } from './programme';
import { Reminded } from './Reminded';

/** Tells more about what has the focus in the grid. */
export function InfoBar() {
  const channel = useGuide(({ cursor }) => cursor.channel);
  return (
    <View style={styles.bar} testID="guide-info">
      {channel && <Info channel={channel} />}
    </View>
  );
}

function Info({ channel }: { channel: ChannelDto }) {
  const { t } = useTranslation();
  const now = useCoarseNow();
  const reminded = use(Reminded);
  const { view, cursor, isRunning } = useGuide();
  const { entries, isLoading } = useChannelDay(channel, view.offset, view.day);
  const cells = cellsOf(entries, view);
  const { isInTime, ms } = cursor;
  // On a channel the clock takes the place of the cursor's time. Without entries the day is still
  // one cell with a null programme, so there is something to find while the row loads.
  const cell = cells[cellIndexAt(cells, isInTime ? ms : now)]!;
  const state = cell.programme && programmeState(channel, cell.programme, now, reminded);
  // With another day in view, the current time leads to that day's first or last cell. Asking for
  // "live" keeps such a programme from showing as what is on now.
  const programme = isInTime || state === 'live' ? cell.programme : null;
  const chip = programme && state && STATE_CHIPS[state];
  // The two lines change roles: in the time they are the programme's title and description, on the
  // channel its number and name and the title of what is on.
  const detail = isInTime ? programme?.description : programme?.title;
  // Stays empty during loading, as it is not yet known whether there is data.
  const unknown = isLoading ? '' : t('tv.guide.noData');
  return (
    <>
      <View style={styles.logo}>
        {!isRunning && <LogoBox url={channel.logoUrl} name={channel.name} size={LOGO} />}
      </View>
      <View style={styles.texts}>
        {programme && (
          <View style={styles.head}>
            <Text style={styles.time}>{programmeTime(programme)}</Text>
            {chip && <Chip tone="gold" label={t(chip)} />}
            {state === 'replay' && <ReplayGlyph size={16} color={theme.colors.textSecondary} />}
          </View>
        )}
        <Text numberOfLines={1} style={styles.title}>
          {isInTime
            ? (programme?.title ?? unknown)
            : [channel.number, channel.name].filter(Boolean).join(' · ')}
        </Text>
        {!!detail && (
          <Text numberOfLines={2} style={styles.text}>
            {detail}
          </Text>
        )}
      </View>
    </>
  );
}

const LOGO = 52;

const styles = StyleSheet.create({
  bar: {
    height: 84,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 16,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: theme.colors.outline,
  },
  logo: { width: LOGO, height: LOGO },
  texts: { flex: 1, gap: 1 },
  head: { height: 22, flexDirection: 'row', alignItems: 'center', gap: 8 },
  time: text.figures,
  title: text.heading,
  text: { ...text.small, lineHeight: 16 },
});
