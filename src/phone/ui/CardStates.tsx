import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet } from 'react-native';
import { Button } from './Button';
import { ErrorText } from './ErrorText';
import { Block } from './Section';
import { colors, space } from './theme';

/** In a card, while what it is for is on its way. */
export const Loading = () => <ActivityIndicator color={colors.accent} style={styles.loading} />;

/** In a card, in place of what couldn't be had. */
export function Problem({ problemKey, onRetry }: { problemKey: string; onRetry: () => void }) {
  const { t } = useTranslation();
  return (
    <Block>
      <ErrorText messageKey={problemKey} />
      <Button kind="ghost" label={t('common.retry')} onPress={onRetry} />
    </Block>
  );
}

const styles = StyleSheet.create({ loading: { padding: space.lg } });
