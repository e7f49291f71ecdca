import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { StateMessage } from '@/tv/ui/StateMessage';
import { text, theme, tvMetrics } from '@/tv/ui/theme';

type ListPageProps = { title: string; subtitle?: string; children: ReactNode };

/** The frame of the library's pages. */
export const ListPage = ({ title, subtitle, children }: ListPageProps) => (
  <View style={styles.page}>
    <Text style={text.page}>{title}</Text>
    {!!subtitle && <Text style={text.small}>{subtitle}</Text>}
    <View style={styles.body}>{children}</View>
  </View>
);

type NoListProps = {
  of: { isPending: boolean; isError: boolean; refetch: () => unknown };
  /** What it says when there is nothing in it, and the button that asks again. */
  empty: string;
  refreshKey?: string;
};

/** In place of a list that is on its way, that didn't come, or that is empty. */
export function NoList({ of: { isPending, isError, refetch }, empty, refreshKey }: NoListProps) {
  const { t } = useTranslation();
  const again = (key: string) => ({ label: t(key), onPress: () => void refetch() });
  if (isPending) return <StateMessage loading message={t('common.loading')} />;
  if (isError) return <StateMessage message={t('errors.network')} retry={again('common.retry')} />;
  return <StateMessage message={empty} retry={refreshKey ? again(refreshKey) : undefined} />;
}

/** Between the head of the page and its list. */
export const LIST_GAP = theme.spacing.md;

const styles = StyleSheet.create({
  page: {
    flex: 1,
    gap: 2,
    paddingTop: tvMetrics.overscanY,
    paddingHorizontal: tvMetrics.overscanX,
  },
  body: { flex: 1, gap: theme.spacing.sm, marginTop: LIST_GAP },
});
