/*
 * Shows a line of text with a retry button when a query has come back without data, and nothing
 * otherwise.
 */
import type { UseQueryResult } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { Button } from '@/phone/ui/Button';
import { space, text } from '@/phone/ui/theme';

type Answer = Pick<UseQueryResult, 'data' | 'isFetchedAfterMount' | 'isFetching' | 'refetch'>;

type TitleMissingProps = {
  answer: Answer;
  /** A text key: what is missing. */
  failure?: string;
};

/** What the service should have told, and the way to ask again. It stays meanwhile. */
export function TitleMissing({ answer, failure = 'tv.detail.loadError' }: TitleMissingProps) {
  const { t } = useTranslation();
  // `isFetchedAfterMount` turns true after a failure too and stays so during a retry, whereas the
  // error state of a query without data is reset when it asks again. So the row stays, with a busy
  // button, until data comes.
  if (answer.data || !answer.isFetchedAfterMount) return null;
  return (
    <View style={styles.row}>
      <Text style={styles.text}>{t(failure)}</Text>
      <Button
        kind="ghost"
        busy={answer.isFetching}
        label={t('common.retry')}
        onPress={() => void answer.refetch()}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.md,
    marginVertical: space.sm,
    marginHorizontal: space.md,
  },
  text: { ...text.small, flexShrink: 1 },
});
