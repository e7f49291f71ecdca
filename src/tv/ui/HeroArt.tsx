import { StyleSheet, View } from 'react-native';
import { linearGradient } from '@/native/motion';
import { Backdrop, type BackdropProps } from './Backdrop';

/** A title's art behind the head of a page, shaded so that texts up to x 544 can be read over any picture. */
export const HeroArt = (props: BackdropProps) => (
  <View style={styles.frame}>
    <View style={styles.art}>
      <Backdrop {...props} />
    </View>
    <View style={[styles.shade, styles.leftShade]} />
    <View style={[styles.shade, styles.bottomShade]} />
  </View>
);

const styles = StyleSheet.create({
  frame: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  art: { position: 'absolute', top: 0, right: 0, bottom: -26, width: '65%', overflow: 'hidden' },
  shade: { position: 'absolute', top: 0, left: 0, right: 0, bottom: -27 },
  leftShade: linearGradient(
    '90deg, #000 0%, #000 35%, rgba(0,0,0,0.84) 48%, rgba(0,0,0,0.8) 57%, rgba(0,0,0,0.2) 80%, rgba(0,0,0,0) 100%',
  ),
  bottomShade: linearGradient('180deg, rgba(0,0,0,0) 57%, #000 100%'),
});
