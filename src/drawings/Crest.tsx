/*
 * Shows a remote picture in a box of fixed size, or up to two letters where there is none. The
 * address goes through cardArtUrl at twice the size, and Artwork then chooses between picture and
 * letters, also after a failed load.
 */
import { StyleSheet, Text, View } from 'react-native';
import { fonts } from '@/app/theme';
import { cardArtUrl } from '@/data/images/images';
import { Artwork } from './Artwork';

export type CrestProps = {
  url: string | null | undefined;
  name: string;
  size: number;
  isRound?: boolean;
  /** Room for a station's logo. */
  isWide?: boolean;
};

type Colors = { surfaceRaised: string; outline: string; textSecondary: string };

/** The crest of a team or a league, or the beginning of its name. The kits of both interfaces add their colours. */
export function Crest({
  url,
  name,
  size,
  isRound = false,
  isWide = false,
  colors,
}: CrestProps & { colors: Colors }) {
  const box = { width: size, height: size, borderRadius: isRound ? size / 2 : Math.max(3, 0.14 * size) };
  const ground = { borderColor: colors.outline, backgroundColor: colors.surfaceRaised };
  // Spread into code points, so that no surrogate pair is cut in half. A blank name gives "?".
  const letters = (
    <View style={[styles.missing, ground, box]}>
      <Text
        numberOfLines={1}
        style={[styles.letters, { color: colors.textSecondary, fontSize: Math.max(9, 0.32 * size) }]}
      >
        {[...name.trim()].slice(0, 2).join('').toUpperCase() || '?'}
      </Text>
    </View>
  );
  // The wide style comes last and so overrides the box's width; the letters keep the square one.
  return (
    <View style={[box, isRound && styles.cut, isWide && { width: 2 * size }]}>
      <Artwork url={cardArtUrl(url, 2 * size)} fit="contain" style={AT_START} instead={letters} />
    </View>
  );
}

/**
 * A picture narrower than its box keeps to the left edge, where the letters would stand too.
 */
const AT_START = { objectPosition: 'left' };

const styles = StyleSheet.create({
  cut: { overflow: 'hidden' },
  missing: { alignItems: 'center', justifyContent: 'center', borderWidth: StyleSheet.hairlineWidth },
  letters: { fontFamily: fonts.display, fontWeight: '800' },
});
