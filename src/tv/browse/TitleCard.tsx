/*
 * Draws a title of the grid either as a plain box with its name or as the full card. The grid
 * passes the running state down through a context, so it needn't go through the list that draws
 * the cards. The change goes one way: a card that has its face keeps it until it unmounts.
 */
import { createContext, use, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { BrowsedTitle } from '@/data/browse/titleLists';
import { listedCard } from '@/data/cards';
import { titleNameOf } from '@/data/titles/titleName';
import { SpringView } from '@/native/focus/SpringView';
import { CardFace } from '@/tv/ui/CardFace';
import { posterArt, text, theme, tvMetrics } from '@/tv/ui/theme';

/** Whether the user is running past the titles with a held key. */
export const RunningPast = createContext(false);

type TitleCardProps = { title: BrowsedTitle; focused: boolean };

/** What only flies by is a box with a name: whole lines of posters for each key would make it stutter. */
export function TitleCard({ title, focused }: TitleCardProps) {
  const fliesBy = use(RunningPast);
  // A card that mounts at rest has its face at once; one that mounts during a run starts as a box.
  const [hasFace, setHasFace] = useState(!fliesBy);
  // Set while rendering rather than in an effect: React renders again at once, before the box is
  // painted once more. The check of `hasFace` keeps this from looping.
  if (!fliesBy && !hasFace) setHasFace(true);
  if (!hasFace) {
    return (
      <View style={[styles.card, styles.outline, focused && styles.focused]}>
        <View style={[styles.art, focused && styles.focusedArt]} />
        <Text numberOfLines={1} style={[styles.name, focused && styles.focusedName]}>
          {titleNameOf(title)}
        </Text>
      </View>
    );
  }
  return (
    <SpringView scale={focused ? theme.focus.cardScale : 1} style={styles.card}>
      <CardFace {...listedCard(title)} focused={focused} />
    </SpringView>
  );
}

const { ringWidth } = theme.focus;

/**
 * The padding of `ringWidth` is there with and without focus, so the ring appears without moving
 * anything. The focused radius is that of the art plus the ring's width, which keeps both curves
 * parallel.
 */
const styles = StyleSheet.create({
  card: { margin: 'auto', padding: ringWidth },
  outline: { width: tvMetrics.poster.width },
  focused: {
    borderRadius: theme.radius.md + ringWidth,
    backgroundColor: theme.colors.focusRing,
    transform: [{ scale: theme.focus.cardScale }],
  },
  focusedArt: { borderBottomLeftRadius: 0, borderBottomRightRadius: 0 },
  focusedName: { color: theme.colors.focusInk, fontWeight: '700' },
  art: { ...posterArt, borderRadius: theme.radius.md, backgroundColor: theme.colors.surfaceRaised },
  name: { ...text.small, height: 20, paddingHorizontal: 4, fontWeight: '600', lineHeight: 17 },
});
