import { useTranslation } from 'react-i18next';
import { FailedState, LoadingState } from '@/phone/ui/EmptyState';

export type MissingProps = {
  of: { isError: boolean; error?: unknown; refetch: () => unknown };
  /** What it is, other than matches. */
  title?: string;
};

/** In place of an answer that is on its way, or that didn't come. */
export function Missing({ of: { isError, error, refetch }, title }: MissingProps) {
  const { t } = useTranslation();
  return isError ? (
    <FailedState title={title ?? t('matchday.errorTitle')} error={error} onRetry={() => void refetch()} />
  ) : (
    <LoadingState label={t('common.loading')} />
  );
}
