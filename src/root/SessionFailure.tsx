/*
 * Fills the screen with a translated error and a button that asks for a session again. It can't
 * close itself: whoever renders it takes it away once there is a session.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { ensureSession, useAuthStore } from '@/app/session';
import { theme } from '@/app/theme';
import { RootModalButton } from './RootModal';

/** Shown until a session can be had, also while the device tries again. */
export function SessionFailure({ errorKey }: { errorKey: string }) {
  const { t } = useTranslation();
  // The selector yields a boolean, so other changes in the session store don't redraw this. It
  // dims the button for as long as an attempt runs, whoever began it.
  const isTrying = useAuthStore((state) => state.status === 'loading');
  return (
    <View style={styles.screen}>
      <Text style={styles.message}>{t(errorKey)}</Text>
      <RootModalButton
        primary
        dimmed={isTrying}
        label={t('common.retry')}
        onPress={() => void ensureSession()}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: theme.spacing.lg,
    padding: theme.spacing.xl,
  },
  message: {
    color: theme.colors.textPrimary,
    fontFamily: theme.fonts.body,
    fontSize: theme.font.body,
    textAlign: 'center',
  },
});
