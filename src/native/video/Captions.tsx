import { useEffect, useState } from 'react';
import { StyleSheet, Text, type TextStyle, View } from 'react-native';
import type { BrowserVideoEngine } from './videoEngine';

type CaptionsProps = {
  engine: BrowserVideoEngine;
  textStyle?: TextStyle;
  /** Something lies over the lower part of the picture. */
  isRaised: boolean;
  /** Or over so much of its right side, px. */
  coveredRight: number;
};

/** The subtitles of what an engine plays, to be laid over its picture. */
export function Captions({ engine, textStyle, isRaised, coveredRight }: CaptionsProps) {
  const [text, setText] = useState('');
  useEffect(() => engine.onCaptions((lines) => setText(lines.join('\n'))), [engine]);
  if (!text) return null;
  return (
    <View style={[styles.place, { right: coveredRight }, isRaised && styles.raised]} testID="captions">
      <Text style={[styles.text, textStyle]}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  place: {
    position: 'absolute',
    left: 0,
    bottom: '8%',
    alignItems: 'center',
    pointerEvents: 'none',
  },
  raised: { bottom: '37%' },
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
