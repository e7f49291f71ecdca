/*
 * Draws the information cards of a match: a tinted frame with dimmed artwork, a label with an
 * optional count, and a small preview of the content. drawInfoCard is made for use as a list's
 * drawItem and passes the whole item on to Preview, which picks the form by id or by the data
 * present. The card's size is exported so that a container can reserve the same space.
 */
import { StyleSheet, Text, View } from 'react-native';
import type { InfoCardId, InfoCardItem, InfoCardLine } from '@/data/sports/infoCards';
import { Artwork } from '@/drawings/Artwork';
import { EventGlyph } from '@/drawings/EventGlyph';
import { wholeLetters } from '@/native/motion';
import { CardFrame } from '@/tv/ui/CardFrame';
import { PlayIcon } from '@/tv/ui/icons';
import { LogoBox } from '@/tv/ui/LogoBox';
import { text, theme, tvType } from '@/tv/ui/theme';
import { EVENT_COLORS } from './eventColors';

export const INFO_CARD = { width: 208, height: 132 };

/**
 * The artwork comes first in the frame, so the label and preview are painted over it. A count of 0
 * is left out.
 */
export const drawInfoCard = (card: InfoCardItem, focused: boolean) => (
  <View style={styles.place}>
    <CardFrame focused={focused} style={[styles.card, { backgroundColor: TINTS[card.id] }]}>
      <Artwork url={card.imageUrl} style={DIMMED} />
      <View style={styles.head}>
        <Text numberOfLines={2} style={styles.label}>
          {card.label}
        </Text>
        {!!card.count && <Text style={text.figures}>{card.count}</Text>}
      </View>
      <Preview {...card} />
    </CardFrame>
  </View>
);

/**
 * The first match wins. Summary and lineups are settled by id alone, whatever else the card holds;
 * then come channels, and last the stats and lines. A card with none of these gets an empty block,
 * which still keeps the label at the top.
 */
function Preview({ id, lines, stats, channels }: InfoCardItem) {
  if (id === 'summary') return <PlayIcon size={30} color={colors.textPrimary} />;
  if (id === 'lineups') return <Text style={styles.eleven}>XI</Text>;
  // Tests for presence, not length: an empty array also ends here and draws a row without logos.
  if (channels)
    return (
      <View style={styles.logos}>
        {channels.map(({ channelId, channelName, logoUrl }) => (
          <LogoBox key={channelId} url={logoUrl} name={channelName} size={39} />
        ))}
      </View>
    );
  // Stats and lines may both be there and are then stacked in that order. The stat's name and the
  // line's text with its trail serve as React keys, so they should not repeat within a card.
  return (
    <View style={styles.lines}>
      {stats?.map(({ name, home, away }) => (
        <View key={name} style={styles.line}>
          <Text style={styles.value}>{home}</Text>
          <Text numberOfLines={1} style={[styles.text, styles.centred]}>
            {name}
          </Text>
          <Text style={[styles.value, styles.right]}>{away}</Text>
        </View>
      ))}
      {lines?.map((line) => (
        <Line key={`${line.text} ${line.trail}`} {...line} />
      ))}
    </View>
  );
}

/**
 * The text prop is renamed because it would hide the imported text styles, which the trail needs.
 * Gold colours the text and trail, while the glyph keeps the colour of its kind.
 */
const Line = ({ glyph, text: content, trail, isGold }: InfoCardLine) => (
  <View style={styles.line}>
    {glyph && <EventGlyph kind={glyph} color={EVENT_COLORS[glyph]} />}
    <Text numberOfLines={1} style={[styles.text, isGold && styles.gold]}>
      {content}
    </Text>
    {trail && <Text style={[text.figures, isGold && styles.gold]}>{trail}</Text>}
  </View>
);

const { colors } = theme;

/**
 * Typed as a full record, so a new card id doesn't compile until it has a tint here.
 */
const TINTS: Record<InfoCardId, string> = {
  summary: '#6E1B2A',
  detail: '#1B2445',
  stats: colors.surfaceRaised,
  lineups: '#12392C',
  standings: '#2E1E44',
  sessions: '#33240E',
  library: colors.surfaceRaised,
  official: '#0E2C3C',
};

const DIMMED = { opacity: 0.45 };

/**
 * The drawn card is 12 narrower than INFO_CARD.width, 196 of 208; the rest is the gap to the next
 * card.
 */
const styles = StyleSheet.create({
  place: { width: INFO_CARD.width - 12, height: INFO_CARD.height },
  card: { justifyContent: 'space-between', padding: 12 },
  head: { flexDirection: 'row', gap: 8 },
  label: { ...text.strong, ...wholeLetters(tvType.body), flex: 1, lineHeight: 18 },
  eleven: { ...text.hero, opacity: 0.6 },
  logos: { flexDirection: 'row', gap: 5 },
  lines: { gap: 4 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  text: {
    ...text.caption,
    ...wholeLetters(tvType.caption),
    flex: 1,
    color: colors.textPrimary,
    lineHeight: 16,
  },
  centred: { color: colors.textSecondary, textAlign: 'center' },
  value: { ...text.figures, minWidth: 30 },
  right: { textAlign: 'right' },
  gold: { color: colors.accent },
});
