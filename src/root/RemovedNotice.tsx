import { useTranslation } from 'react-i18next';
import { useAuthStore } from '@/app/session';
import { RootModal, RootModalButton } from './RootModal';

/** Says why the lists of an account are gone from this device. */
export function RemovedNotice() {
  const { t } = useTranslation();
  const isRemoved = useAuthStore((state) => state.isRemoved);
  if (!isRemoved) return null;
  const close = () => useAuthStore.setState({ isRemoved: false });
  return (
    <RootModal title={t('settings.deviceRemoved')} body={t('errors.session_revoked')} onBack={close}>
      <RootModalButton primary label={t('common.ok')} onPress={close} />
    </RootModal>
  );
}
