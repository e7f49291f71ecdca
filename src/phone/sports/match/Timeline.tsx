/*
 * Draws the events of a match as rows in the order they are given, without sorting them. Each row
 * has three columns: the texts on the side of the team, the glyph with the minute in the middle,
 * and a blank on the other side. The kind of the event decides its glyph, its colour and whether
 * its text is bold.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { FixtureEventDto } from '@/api/contracts/sports';
import { type EventKind, eventKind, eventMinute, eventTexts } from '@/data/sports/matchEvents';
import { EventGlyph } from '@/drawings/EventGlyph';
import { colors, text } from '@/phone/ui/theme';

/** What happened in a match, each on the side of its team. */
export const Timeline = ({ events }: { events: readonly FixtureEventDto[] }) => (
  <View>
    {events.map((event, i) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: events have no ids, and stay in their order
      <EventRow key={i} event={event} />
    ))}
  </View>
);

function EventRow({ event }: { event: FixtureEventDto }) {
  const { t } = useTranslation();
  const { main, note } = eventTexts(event, t);
  const kind = eventKind(event.type);
  // Whatever isn't marked as home goes to the right, an event without a team included.
  const isHome = event.team === 'home';
  const texts = (
    <View style={[styles.side, isHome && styles.home]}>
      <Text numberOfLines={1} style={[styles.main, kind === 'goal' && styles.goal]}>
        {main}
      </Text>
      {note && (
        <Text numberOfLines={1} style={text.caption}>
          {note}
        </Text>
      )}
    </View>
  );
  // Takes as much width as the texts opposite, or the glyph and the minute would slide out of the
  // middle.
  const empty = <View style={styles.side} />;
  return (
    <View style={styles.row}>
      {isHome ? texts : empty}
      <View style={[styles.middle, !isHome && styles.turned]}>
        <EventGlyph kind={kind} color={EVENT_COLORS[kind]} size={15} />
        <Text style={styles.minute}>{eventMinute(event)}</Text>
      </View>
      {isHome ? empty : texts}
    </View>
  );
}

/**
 * The Record type demands a colour for each kind, so a new EventKind doesn't compile until it has
 * one here.
 */
const EVENT_COLORS: Record<EventKind, string> = {
  goal: colors.accent,
  yellow: '#E8C84A',
  red: colors.live,
  sub: colors.textSecondary,
  nogoal: colors.textSecondary,
  other: colors.textSecondary,
};

/**
 * Glyph and minute swap places on away rows through turned, so the glyph stands next to the texts
 * on either side: texts, glyph, minute for home, and minute, glyph, texts for away.
 */
const styles = StyleSheet.create({
  row: { minHeight: 48, flexDirection: 'row', alignItems: 'center' },
  side: { flex: 1, minWidth: 0 },
  home: { alignItems: 'flex-end' },
  main: { ...text.label, maxWidth: '100%' },
  goal: { fontWeight: '800' },
  middle: { width: 76, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 6 },
  turned: { flexDirection: 'row-reverse' },
  minute: { ...text.figures, color: colors.textSecondary, fontSize: 12 },
});
