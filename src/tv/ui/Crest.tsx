import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { cardArtUrl } from '@/data/images/images';
import { Picture } from '@/native/Picture';
import { theme } from './theme';

type CrestProps = {
  url: string | null | undefined;
  name: string;
  size: number;
  isRound?: boolean;
  /** Room for a station's logo. */
  isWide?: boolean;
};

/** The crest of a team or a league, or the beginning of its name. */
export function Crest({ url, name, size, isRound = false, isWide = false }: CrestProps) {
  const source = cardArtUrl(url, 2 * size);
  const [failedUrl, setFailedUrl] = useState<string | null>(null);
  const box = { width: size, height: size, borderRadius: isRound ? size / 2 : Math.max(3, 0.14 * size) };
  if (source && source !== failedUrl)
    return (
      <View style={[box, isRound && styles.cut, isWide && { width: 2 * size }]}>
        <Picture url={source} fit="contain" style={AT_START} onError={() => setFailedUrl(source)} />
      </View>
    );
  return (
    <View style={[styles.missing, box]}>
      <Text numberOfLines={1} style={[styles.letters, { fontSize: Math.max(9, 0.32 * size) }]}>
        {[...name.trim()].slice(0, 2).join('').toUpperCase() || '?'}
      </Text>
    </View>
  );
}

const AT_START = { objectPosition: 'left' };

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  cut: { overflow: 'hidden' },
  missing: {
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.outline,
    backgroundColor: colors.surfaceRaised,
  },
  letters: { color: colors.textSecondary, fontFamily: fonts.display, fontWeight: '800' },
});
