import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { TvButton } from '@/tv/ui/TvButton';
import { text, theme, tvMetrics } from '@/tv/ui/theme';

/** What the service should have told of a title, and the way to ask again. */
export function TitleMissing({ onRetry }: { onRetry: () => void }) {
  const { t } = useTranslation();
  return (
    <View style={styles.box}>
      <Text style={text.paragraph}>{t('tv.detail.loadError')}</Text>
      <TvButton label={t('common.retry')} onSelect={onRetry} />
    </View>
  );
}

const styles = StyleSheet.create({
  box: { marginLeft: tvMetrics.overscanX, gap: theme.spacing.sm, marginBottom: theme.spacing.md },
});
