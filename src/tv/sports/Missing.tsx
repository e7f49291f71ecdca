import { useTranslation } from 'react-i18next';
import { StateMessage } from '@/tv/ui/StateMessage';

type MissingProps = {
  of: { isError: boolean; refetch: () => unknown };
  /** What is known of it, while it loads. */
  name?: string;
};

/** In place of an answer that is on its way, or that didn't come. */
export function Missing({ of: { isError, refetch }, name }: MissingProps) {
  const { t } = useTranslation();
  if (!isError) return <StateMessage loading message={name || t('common.loading')} />;
  const retry = { label: t('common.retry'), onPress: () => void refetch() };
  return <StateMessage message={t('matchday.errorBody')} retry={retry} />;
}
