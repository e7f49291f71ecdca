/*
 * Draws the cards and the background of the sports pages from layered colours and gradients,
 * without any state.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { linearGradient } from '@/native/motion';
import { colors } from './theme';

/**
 * `style` is applied last, so a radius, padding or border colour in it wins over the other props.
 */
type GlassCardProps = {
  live?: boolean;
  radius?: number;
  padding?: number;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/** A card of the sports pages; a red edge tells that it is about something live. */
export const GlassCard = ({ live = false, radius = 16, padding = 0, style, children }: GlassCardProps) => (
  <View style={[styles.card, live && styles.live, { borderRadius: radius, padding }, style]}>
    <View style={[styles.edge, live && styles.liveEdge]} />
    {children}
  </View>
);

/** Behind the sports pages. */
export const AtmosBackground = () => <View style={styles.atmosphere} />;

/**
 * The edge is a line along the top that takes no space; `overflow: 'hidden'` cuts it at the round
 * corners. Live makes it 2 high instead of 1 and clears its plain colour, or the gradient couldn't
 * fade out at both ends. The atmosphere's tint ends at 28% of the height, so at 224 on a page 800
 * high.
 */
const styles = StyleSheet.create({
  card: {
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.07)',
    backgroundColor: colors.surface,
    ...linearGradient('160deg, rgba(30,30,33,0.78), rgba(14,14,16,0.66)'),
    boxShadow: '0 8px 13px rgba(0,0,0,0.32)',
    overflow: 'hidden',
  },
  live: { borderColor: 'rgba(232,72,74,0.40)' },
  edge: {
    position: 'absolute',
    top: 0,
    left: 0,
    width: '100%',
    height: 1,
    backgroundColor: 'rgba(255,255,255,0.05)',
    pointerEvents: 'none',
  },
  liveEdge: {
    height: 2,
    backgroundColor: 'transparent',
    ...linearGradient('90deg, rgba(232,72,74,0), rgba(232,72,74,0.85), rgba(232,72,74,0)'),
  },
  atmosphere: {
    ...StyleSheet.absoluteFill,
    backgroundColor: colors.bg,
    ...linearGradient('180deg, rgba(232,180,74,0.045), rgba(232,180,74,0) 28%'),
    pointerEvents: 'none',
  },
});
