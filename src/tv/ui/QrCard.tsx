import { StyleSheet, View } from 'react-native';
import { QrCode } from '@/native/QrCode';
import { theme } from './theme';

/** An address for a phone's camera. */
export const QrCard = ({ url, size }: { url: string; size: number }) => (
  <View style={styles.card} testID="qr-code">
    <QrCode text={url} size={size} />
  </View>
);

const styles = StyleSheet.create({
  card: { alignSelf: 'flex-start', padding: 8, borderRadius: theme.radius.md, backgroundColor: '#FFFFFF' },
});
