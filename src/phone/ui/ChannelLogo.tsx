/*
 * Draws a channel's logo in a square, whole and uncropped, with the initials of its name as the
 * label.
 */
import { StyleSheet, View } from 'react-native';
import type { ChannelDto } from '@/api/contracts/catalog';
import { initialsOf } from '@/data/initials';
import { Poster } from './Poster';
import { mradius } from './theme';

/**
 * `size` is the side of the square; the picture is asked for at twice that, so 40 asks for 80, to
 * stay sharp on dense screens.
 */
type ChannelLogoProps = { channel: Pick<ChannelDto, 'name' | 'logoUrl'>; size: number };

/** Beside the channel's name, so a screen reader passes over it. */
export const ChannelLogo = ({ channel: { name, logoUrl }, size }: ChannelLogoProps) => (
  <View aria-hidden style={[styles.logo, { width: size, height: size }]}>
    <Poster url={logoUrl} label={initialsOf(name)} artWidth={2 * size} fit="contain" />
  </View>
);

const styles = StyleSheet.create({ logo: { borderRadius: mradius.sm, overflow: 'hidden' } });
