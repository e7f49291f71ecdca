import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { cardArtUrl, thumbhashDataUrl } from '@/data/images/images';
import { LongText } from '@/native/LongText';
import { Picture } from '@/native/Picture';
import { colors, text } from './theme';

type PosterProps = {
  url: string | null | undefined;
  /** Stands there when there is no picture. */
  label: string;
  /** px of the picture to ask for. */
  artWidth: number;
  fit?: 'cover' | 'contain';
  /** A blurred picture of a few bytes, shown until the real one is there. */
  thumbhash?: string | null;
};

/** Fills the box around it with a picture, or with its name. */
export function Poster({ url, label, artWidth, fit = 'cover', thumbhash }: PosterProps) {
  const source = cardArtUrl(url, artWidth);
  const [state, setState] = useState<{ source: string | null; is: 'loading' | 'loaded' | 'failed' }>({
    source,
    is: 'loading',
  });
  if (state.source !== source) setState({ source, is: 'loading' });
  if (!source || state.is === 'failed') {
    return (
      <View style={styles.missing}>
        <LongText lines={3} style={styles.label}>
          {label}
        </LongText>
      </View>
    );
  }
  const preview = thumbhashDataUrl(thumbhash);
  return (
    <View style={styles.box}>
      {preview && <Picture url={preview} />}
      <Picture
        key={source}
        url={source}
        fit={fit}
        style={preview ? { opacity: state.is === 'loaded' ? 1 : 0, transition: 'opacity 200ms' } : undefined}
        onLoad={() => setState({ source, is: 'loaded' })}
        onError={() => setState({ source, is: 'failed' })}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  box: { ...StyleSheet.absoluteFill, backgroundColor: colors.surface },
  missing: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    padding: '8%', // as little as a logo has room for
    backgroundColor: colors.surfaceRaised,
  },
  label: { ...text.label, color: colors.textSecondary, textAlign: 'center' },
});
