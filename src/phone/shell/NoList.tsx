import { useTranslation } from 'react-i18next';
import { usePhoneList } from '@/data/phoneLists';
import { EmptyState, FailedState, LoadingState } from '@/phone/ui/EmptyState';
import { useRootNav } from './routes';

/** In place of a page that lives from a playlist, as long as there is none or it isn't here yet. */
export function NoList({ title, emptyBody }: { title: string; emptyBody: string }) {
  const { t } = useTranslation();
  const { navigate } = useRootNav();
  const { data, error, isFetching, refetch } = usePhoneList();
  if (data === null) {
    const openSettings = () => navigate('Settings');
    return (
      <EmptyState
        title={t('m.empty.title')}
        body={emptyBody}
        action={{ label: t('m.empty.cta'), onPress: openSettings }}
      />
    );
  }
  if (error && !data && !isFetching) return <FailedState title={title} error={error} onRetry={refetch} />;
  return <LoadingState label={t('common.loading')} />;
}
