import { StyleSheet, View } from 'react-native';
import { Poster } from '@/phone/ui/Poster';
import { colors, mradius } from '@/phone/ui/theme';

const MOST = 3;
const POSTER = { width: 74, height: 111 };

/** A few posters, laid out like cards in a hand. It fills the right half of what it stands in. */
export const PosterFan = ({ urls }: { urls: readonly string[] }) => (
  <View aria-hidden style={styles.card}>
    <View style={styles.fan}>
      {urls.slice(0, MOST).map((url, i) => (
        <View key={url} style={[styles.poster, PLACES[i]]}>
          <Poster url={url} label="" artWidth={2 * POSTER.width} />
        </View>
      ))}
    </View>
  </View>
);

/** The first lies on top, at the right. */
const PLACES = [
  { right: '8%', top: 14, zIndex: 3, transform: [{ rotate: '6deg' }] },
  { right: '30%', top: 22, zIndex: 2, transform: [{ rotate: '-3deg' }], opacity: 0.85 },
  { right: '52%', top: 34, zIndex: 1, transform: [{ rotate: '-10deg' }], opacity: 0.6 },
] as const;

const styles = StyleSheet.create({
  card: { ...StyleSheet.absoluteFill, borderRadius: mradius.lg, overflow: 'hidden', pointerEvents: 'none' },
  fan: { position: 'absolute', top: 0, right: 0, bottom: 0, width: '48%', maxWidth: 200 },
  poster: {
    ...POSTER,
    position: 'absolute',
    borderRadius: mradius.sm,
    backgroundColor: colors.surfaceRaised,
    boxShadow: '0 4px 12px rgba(0,0,0,0.5)',
    overflow: 'hidden',
  },
});
