/*
 * Shows a match's events as a focusable list with the minute in the middle and the texts left for
 * the home team, right otherwise. Each event becomes a list item, is drawn by EventRow and gets
 * its wording, kind and minute from shared helpers. Pressing a row does nothing, as no handler is
 * given; focus serves to move through the list.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { FixtureEventDto } from '@/api/contracts/sports';
import { eventKind, eventMinute, eventTexts } from '@/data/sports/matchEvents';
import { EventGlyph } from '@/drawings/EventGlyph';
import { FocusList } from '@/native/list/FocusList';
import { text, theme } from '@/tv/ui/theme';
import { EVENT_COLORS, FOCUSED_EVENT_COLORS } from './eventColors';
import { sheetList } from './sheetList';

/** What happened in a match, each on the side of its team. */
export function EventList({ events }: { events: readonly FixtureEventDto[] }) {
  // The position becomes the id, replacing any id the event carries because it is spread first.
  // Two identical events thus still get separate rows, in the order they came.
  return (
    <FocusList
      hasTVPreferredFocus
      items={events.map((event, i) => ({ ...event, id: `${i}` }))}
      lineSize={52}
      drawItem={drawEvent}
      style={sheetList}
      testID="events"
    />
  );
}

const drawEvent = (event: FixtureEventDto, focused: boolean) => <EventRow event={event} focused={focused} />;

function EventRow({ event, focused }: { event: FixtureEventDto; focused: boolean }) {
  const { t } = useTranslation();
  const { main, note } = eventTexts(event, t);
  const ink = focused && styles.ink;
  // Built once and placed in one of the two sides below. Both sides are rendered even when empty,
  // as their equal flex keeps the middle column in the centre.
  const texts = (
    <>
      <Text numberOfLines={1} style={[text.strong, ink]}>
        {main}
      </Text>
      {note && (
        <Text numberOfLines={1} style={[text.caption, ink]}>
          {note}
        </Text>
      )}
    </>
  );
  // Whatever is not exactly 'home' is drawn on the right, an event without a team included.
  const isHome = event.team === 'home';
  // The kind picks both the glyph and its colour. A focused row has another background, so it
  // takes the colour from a second table with the same keys.
  const kind = eventKind(event.type);
  return (
    <View style={[styles.row, focused && styles.focused]}>
      <View style={[styles.side, styles.home]}>{isHome && texts}</View>
      <View style={[styles.centre, !isHome && styles.turned]}>
        <EventGlyph kind={kind} color={(focused ? FOCUSED_EVENT_COLORS : EVENT_COLORS)[kind]} size={16} />
        <Text style={[styles.minute, ink]}>{eventMinute(event)}</Text>
      </View>
      <View style={styles.side}>{!isHome && texts}</View>
    </View>
  );
}

const { colors } = theme;

/**
 * The turned centre puts the glyph on the side of the event's own text: glyph then minute for
 * home, minute then glyph for the others.
 */
const styles = StyleSheet.create({
  row: { height: 48, flexDirection: 'row', alignItems: 'center', borderRadius: theme.radius.md },
  focused: { backgroundColor: colors.focusRing },
  ink: { color: colors.focusInk },
  side: { flex: 1, paddingHorizontal: 12 },
  home: { alignItems: 'flex-end' },
  centre: { width: 76, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8 },
  turned: { flexDirection: 'row-reverse' },
  minute: { ...text.figures, color: colors.accent, fontSize: 14 },
});
