import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { fonts } from '@/app/theme';
import { cardArtUrl } from '@/data/images/images';
import { Picture } from '@/native/Picture';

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
  const source = cardArtUrl(url, 2 * size);
  const [failedUrl, setFailedUrl] = useState<string | null>(null);
  const box = { width: size, height: size, borderRadius: isRound ? size / 2 : Math.max(3, 0.14 * size) };
  if (source && source !== failedUrl)
    return (
      <View style={[box, isRound && styles.cut, isWide && { width: 2 * size }]}>
        <Picture url={source} fit="contain" style={AT_START} onError={() => setFailedUrl(source)} />
      </View>
    );
  const ground = { borderColor: colors.outline, backgroundColor: colors.surfaceRaised };
  return (
    <View style={[styles.missing, ground, box]}>
      <Text
        numberOfLines={1}
        style={[styles.letters, { color: colors.textSecondary, fontSize: Math.max(9, 0.32 * size) }]}
      >
        {[...name.trim()].slice(0, 2).join('').toUpperCase() || '?'}
      </Text>
    </View>
  );
}

const AT_START = { objectPosition: 'left' };

const styles = StyleSheet.create({
  cut: { overflow: 'hidden' },
  missing: { alignItems: 'center', justifyContent: 'center', borderWidth: StyleSheet.hairlineWidth },
  letters: { fontFamily: fonts.display, fontWeight: '800' },
});
