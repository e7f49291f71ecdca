import { type CSSProperties, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { BrandMark } from '@/drawings/BrandMark';
import { Picture } from '@/native/Picture';
import { fadeInLate } from './fadeInLate';

/** A wide picture fills the place, a poster only gives its colours, and a logo stands in it. */
export type ArtLook = 'wide' | 'poster' | 'logo';

export type BackdropProps = {
  /** Whose art it is: another card's leaves at once, another picture of the same card fades over. */
  artKey: string;
  url: string | null;
  look: ArtLook;
};

type Layer = {
  id: string;
  artKey: string;
  url: string;
  look: ArtLook;
  state: 'loading' | 'shown' | 'failed';
};

const FADE = 'opacity 250ms ease-out';
const LEAVE = 'opacity 100ms linear';
const LOOKS: Record<ArtLook, CSSProperties> = {
  wide: {},
  // Enlarged, the few words and faces on it would be cut anywhere.
  poster: { filter: 'blur(24px) brightness(0.7)', transform: 'scale(1.2)' },
  logo: { top: '26%', left: '46%', width: '38%', height: '42%', objectFit: 'contain' },
};

/** The art behind a billboard: never a flash, never a jump, and the brand mark where there is none. */
export function Backdrop({ artKey, url, look }: BackdropProps) {
  const [layers, setLayers] = useState<readonly Layer[]>([]);
  const id = `${look} ${url}`;
  const wanted = layers.find((layer) => layer.id === id);
  if (url && !wanted) {
    const shown = layers.filter(({ state }) => state === 'shown').slice(-1);
    setLayers([...shown, { id, artKey, url, look, state: 'loading' }]);
  } else if (wanted && wanted.artKey !== artKey) {
    setLayers(layers.map((layer) => (layer === wanted ? { ...layer, artKey } : layer)));
  }
  const mark = (marked: string, state: Layer['state']) =>
    setLayers((current) => current.map((layer) => (layer.id === marked ? { ...layer, state } : layer)));
  const isMissing = !url || wanted?.state === 'failed';

  return (
    <View style={StyleSheet.absoluteFill}>
      {layers.map((layer) => {
        // Until the new art has loaded, an older picture of the same card stays.
        const isTop = layer === wanted && layer.state === 'shown';
        const standsIn = layer !== wanted && layer.artKey === artKey && wanted?.state === 'loading';
        const opacity = !isMissing && (isTop || standsIn) ? (layer.look === 'logo' ? 0.5 : 1) : 0;
        const leaves = layer.artKey !== artKey;
        return (
          <Picture
            key={layer.id}
            url={layer.url}
            onLoad={() => mark(layer.id, 'shown')}
            onError={() => mark(layer.id, 'failed')}
            style={{ opacity, transition: leaves ? LEAVE : FADE, ...LOOKS[layer.look] }}
          />
        );
      })}
      {isMissing && (
        <View style={styles.missing}>
          <BrandMark size={72} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  missing: {
    ...StyleSheet.absoluteFill,
    right: '12%', // whole also where a panel has pushed the billboard aside
    alignItems: 'center',
    justifyContent: 'center',
    opacity: 0.35,
    ...fadeInLate,
  },
});
