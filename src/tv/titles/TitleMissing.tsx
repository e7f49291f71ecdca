import type { UseQueryResult } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { TvButton } from '@/tv/ui/TvButton';
import { text, theme, tvMetrics } from '@/tv/ui/theme';

type Answer = Pick<UseQueryResult, 'data' | 'isFetchedAfterMount' | 'isFetching' | 'refetch'>;

/** What the service should have told of a title, and the way to ask again. It stays meanwhile, for the focus. */
export function TitleMissing({ answer }: { answer: Answer }) {
  const { t } = useTranslation();
  if (answer.data || !answer.isFetchedAfterMount) return null;
  return (
    <View style={styles.box}>
      <Text style={text.paragraph}>{t('tv.detail.loadError')}</Text>
      <TvButton busy={answer.isFetching} label={t('common.retry')} onSelect={() => void answer.refetch()} />
    </View>
  );
}

const styles = StyleSheet.create({
  box: { marginLeft: tvMetrics.overscanX, gap: theme.spacing.sm, marginBottom: theme.spacing.md },
});
