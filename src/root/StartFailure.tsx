import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { useAuthStore } from '@/app/session';
import { theme } from '@/app/theme';
import { RootModalButton } from './RootModal';

type StartFailureProps = {
  errorKey: string;
  /** Without it the device only tries by itself. */
  onRetry?: () => Promise<void>;
};

/** In place of the interface until the app can start, also while the device tries again. */
export function StartFailure({ errorKey, onRetry }: StartFailureProps) {
  const { t } = useTranslation();
  const isTrying = useAuthStore((state) => state.status === 'loading');
  return (
    <View style={styles.screen}>
      <Text style={styles.message}>{t(errorKey)}</Text>
      {onRetry && (
        <RootModalButton primary dimmed={isTrying} label={t('common.retry')} onPress={() => void onRetry()} />
      )}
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
