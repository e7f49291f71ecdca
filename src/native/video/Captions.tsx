import { useEffect, useState } from 'react';
import { type DimensionValue, StyleSheet, Text, type TextStyle, View } from 'react-native';
import type { BrowserVideoEngine } from './videoEngine';

type CaptionsProps = {
  engine: BrowserVideoEngine;
  textStyle?: TextStyle;
  /** How far from the lower edge: controls may lie there. */
  bottom?: DimensionValue;
  /** Something lies over so much of the right side, px. */
  coveredRight?: number;
};

/** The subtitles of what an engine plays, to be laid over its picture. */
export function Captions({ engine, textStyle, bottom = '8%', coveredRight = 0 }: CaptionsProps) {
  const [text, setText] = useState('');
  useEffect(() => engine.onCaptions((lines) => setText(lines.join('\n'))), [engine]);
  if (!text) return null;
  return (
    <View style={[styles.place, { right: coveredRight, bottom }]} testID="captions">
      <Text style={[styles.text, textStyle]}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  place: {
    position: 'absolute',
    left: 0,
    alignItems: 'center',
    pointerEvents: 'none',
  },
  text: {
    maxWidth: '80%',
    paddingHorizontal: 8,
    color: '#FFFFFF',
    fontSize: 24,
    fontWeight: '600',
    lineHeight: 32,
    textAlign: 'center',
    textShadow: '0 1px 3px rgba(0,0,0,0.9), 0 0 2px rgba(0,0,0,0.9)',
  } as TextStyle,
});
