import { memo } from 'react';
import { StyleSheet, Text } from 'react-native';
import { space, text } from '@/phone/ui/theme';

export const HEADING_HEIGHT = 44;

/** Above the entries of a kind or of a day. */
export const Heading = memo(function Heading({ title }: { title: string }) {
  return (
    <Text role="heading" numberOfLines={1} style={styles.heading}>
      {title}
    </Text>
  );
});

const styles = StyleSheet.create({
  heading: { ...text.kicker, height: HEADING_HEIGHT, marginHorizontal: space.md, lineHeight: HEADING_HEIGHT },
});
