/*
 * Draws a team or a league as a compact tile with crest, name, an optional second line and a
 * follow star. Lists pass drawEntityTile as their drawItem; it wraps a memoised component, so a
 * tile is redrawn only when its item object or its focus changes.
 */
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Crest } from '@/tv/ui/Crest';
import { StarIcon } from '@/tv/ui/icons';
import { text, theme } from '@/tv/ui/theme';

export type EntityTileItem = {
  id: string;
  name: string;
  line?: string | null;
  /**
   * The key is required although the value may be missing, so a caller has to decide on a crest;
   * the name is passed along to Crest as well.
   */
  crestUrl: string | null | undefined;
  isRound: boolean;
  isFollowed: boolean;
};

/** A team or a league on one line. */
export const drawEntityTile = (item: EntityTileItem, focused: boolean) => (
  <EntityTile item={item} focused={focused} />
);

const EntityTile = memo(function EntityTile({ item, focused }: { item: EntityTileItem; focused: boolean }) {
  const { name, line, crestUrl, isRound, isFollowed } = item;
  // Focus turns the tile's background to the ring colour, so name, line and star must all switch
  // to the focus ink to stay readable. False is a valid entry in a style array and adds nothing.
  const ink = focused && styles.ink;
  return (
    <View style={[styles.tile, focused && styles.focused]}>
      <Crest url={crestUrl} name={name} size={32} isRound={isRound} />
      <View style={styles.texts}>
        <Text numberOfLines={1} style={[styles.name, ink]}>
          {name}
        </Text>
        {!!line && (
          <Text numberOfLines={1} style={[text.caption, ink]}>
            {line}
          </Text>
        )}
      </View>
      {isFollowed && <StarIcon size={12} color={focused ? colors.focusInk : colors.accent} />}
    </View>
  );
});

const { colors } = theme;

/**
 * The fixed height of 50 has to stay below the line size of the lists that draw the tile, 56 and
 * 58 here; the remainder is the gap between lines.
 */
const styles = StyleSheet.create({
  tile: {
    height: 50,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    marginRight: 8,
    paddingHorizontal: 10,
    borderRadius: theme.radius.md,
    backgroundColor: colors.surface,
  },
  focused: { backgroundColor: colors.focusRing },
  texts: { flex: 1 },
  name: { ...text.small, color: colors.textPrimary, fontWeight: '700' },
  ink: { color: colors.focusInk },
});
