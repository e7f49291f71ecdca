/*
 * Closes a list that is still loading more: a spinner as long as there is no error, else its
 * translated message with a button that calls `onRetry`.
 */
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { messageKeyOf } from '@/app/messageKeyOf';
import { Button } from './Button';
import { colors, space, text } from './theme';

/** At the end of a list that goes on: the rest is on its way, or didn't come. */
export function MoreState({ error, onRetry }: { error: unknown; onRetry: () => void }) {
  const { t } = useTranslation();
  return (
    <View style={styles.row}>
      {error ? (
        <>
          <Text style={styles.error}>{t(messageKeyOf(error))}</Text>
          <Button kind="ghost" label={t('common.retry')} onPress={onRetry} />
        </>
      ) : (
        <ActivityIndicator color={colors.accent} />
      )}
    </View>
  );
}

/**
 * The height is the same for spinner and error, so the end of the list doesn't jump when one
 * replaces the other. The message shrinks to leave room for the button.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.md,
    height: 80,
    paddingHorizontal: space.md,
  },
  error: { ...text.small, flexShrink: 1 },
});
