/*
 * Shows a QR code on a white card, or a note of the same width when the address points to this
 * device itself.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { QrCode } from '@/native/QrCode';
import { text, theme } from './theme';

/** An address for a phone's camera. */
export function QrCard({ url, size }: { url: string; size: number }) {
  const { t } = useTranslation();
  // The word boundary lets a port or path follow, so localhost:8080 matches and localhosting
  // doesn't.
  const isOnlyHere = /^https?:\/\/localhost\b/.test(url);
  return (
    <View style={styles.card} testID="qr-code">
      {isOnlyHere ? (
        <Text style={[styles.note, { width: size, minHeight: size }]}>{t('common.notForPhones')}</Text>
      ) : (
        <QrCode text={url} size={size} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { alignSelf: 'flex-start', padding: 8, borderRadius: theme.radius.md, backgroundColor: '#FFFFFF' },
  note: { ...text.caption, color: theme.colors.focusInk },
});
