import { type StyleProp, StyleSheet, Text, type TextStyle, View } from 'react-native';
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
    <Text numberOfLines={maxLines} style={[styles.name, style]}>
      {name}
    </Text>
    {!!line && (
      <Text numberOfLines={maxLines} style={text.small}>
        {line}
      </Text>
    )}
  </View>
);

const styles = StyleSheet.create({
  texts: { flex: 1, minWidth: 0 },
  name: { ...text.body, fontWeight: '600' },
});
