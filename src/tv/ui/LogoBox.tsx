import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { artUrl } from '@/data/images/images';
import { Picture } from '@/native/Picture';
import { theme } from './theme';

type LogoBoxProps = { url: string | null; name: string; size: number };

/** A channel's logo, or its initials. */
export function LogoBox({ url, name, size }: LogoBoxProps) {
  const logo = artUrl(url);
  const [failedUrl, setFailedUrl] = useState<string | null>(null);
  return (
    <View style={[styles.box, { width: size, height: size, borderRadius: Math.round(size * 0.18) }]}>
      {logo && logo !== failedUrl ? (
        <Picture url={logo} fit="contain" style={INSET} onError={() => setFailedUrl(logo)} />
      ) : (
        <Text style={[styles.initials, { fontSize: Math.round(size * 0.34) }]}>{initialsOf(name)}</Text>
      )}
    </View>
  );
}

/** Of the first two words, or the beginning of the only one. */
function initialsOf(name: string): string {
  const [first, second] = name.trim().split(/\s+/);
  if (!first) return '?';
  return (second ? first.charAt(0) + second.charAt(0) : first.slice(0, 2)).toUpperCase();
}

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
