import { useTranslation } from 'react-i18next';
import { EmptyState } from '@/tv/ui/EmptyState';
import { openPage } from './shell';

/** In place of a page that lives from a playlist, while there is none. */
export function NoLibrary({ title, body }: { title: string; body: string }) {
  const { t } = useTranslation();
  const openPlaylists = () => openPage('settings', { section: 'playlists' });
  return (
    <EmptyState title={title} body={body} action={{ label: t('tv.home.emptyCta'), onPress: openPlaylists }} />
  );
}
