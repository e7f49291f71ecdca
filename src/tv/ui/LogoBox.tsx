/*
 * Puts a channel's logo in a square box, with the name's initials as the artwork's substitute.
 * Corners and letters scale with the size and are rounded to whole pixels: a size of 50 gives a
 * radius of 9 and letters of 17.
 */
import { StyleSheet, Text, View } from 'react-native';
import { artUrl } from '@/data/images/images';
import { initialsOf } from '@/data/initials';
import { Artwork } from '@/drawings/Artwork';
import { theme } from './theme';

type LogoBoxProps = { url: string | null; name: string; size: number };

/** A channel's logo, or its initials. */
export const LogoBox = ({ url, name, size }: LogoBoxProps) => (
  <View style={[styles.box, { width: size, height: size, borderRadius: Math.round(size * 0.18) }]}>
    <Artwork
      url={artUrl(url)}
      fit="contain"
      style={INSET}
      instead={
        <Text style={[styles.initials, { fontSize: Math.round(size * 0.34) }]}>{initialsOf(name)}</Text>
      }
    />
  </View>
);

/**
 * Leaves an equal edge on every side: 9% before, 82% for the logo, 9% after.
 */
const INSET = { top: '9%', left: '9%', width: '82%', height: '82%' };

const styles = StyleSheet.create({
  box: {
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: theme.colors.outline,
    backgroundColor: 'rgba(255,255,255,0.06)',
  },
  initials: { color: theme.colors.accent, fontFamily: theme.fonts.display, fontWeight: '800' },
});
