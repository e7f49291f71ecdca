import { type StyleProp, StyleSheet, type TextStyle, View } from 'react-native';
import { LongText } from '@/native/LongText';
import { text } from './theme';

type NameLinesProps = {
  name: string;
  /** What else there is to say, under it. */
  line?: string | null;
  style?: StyleProp<TextStyle>;
  /** Of each. */
  maxLines?: number;
};

/** What a row is about, between its picture and its button. */
export const NameLines = ({ name, line, style, maxLines = 1 }: NameLinesProps) => (
  <View style={styles.texts}>
    <LongText lines={maxLines} style={[styles.name, style]}>
      {name}
    </LongText>
    {!!line && (
      <LongText lines={maxLines} style={text.small}>
        {line}
      </LongText>
    )}
  </View>
);

const styles = StyleSheet.create({
  texts: { flex: 1, minWidth: 0 },
  name: { ...text.body, fontWeight: '600' },
});
