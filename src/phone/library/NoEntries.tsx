import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { EmptyState, FailedState, LoadingState } from '@/phone/ui/EmptyState';

type NoEntriesProps = {
  of: { isPending: boolean; error: unknown; refetch: () => unknown };
  icon: ReactNode;
  title: string;
  /** What it says when there is nothing in it. */
  empty: string;
};

/** In place of a list that is on its way, that didn't come, or that is empty. */
export function NoEntries({ of: { isPending, error, refetch }, icon, title, empty }: NoEntriesProps) {
  const { t } = useTranslation();
  if (isPending) return <LoadingState label={t('common.loading')} />;
  if (error) return <FailedState title={title} error={error} onRetry={refetch} />;
  return <EmptyState icon={icon} title={title} body={empty} />;
}
