import { useTranslation } from 'react-i18next';
import { StateMessage } from '@/tv/ui/StateMessage';
import { openOverlay } from './shell';

/** Says why something can't be opened. */
export const showMessage = (textKey: string) =>
  openOverlay({ content: (close) => <Message textKey={textKey} onClose={close} /> });

function Message({ textKey, onClose }: { textKey: string; onClose: () => void }) {
  const { t } = useTranslation();
  return <StateMessage message={t(textKey)} retry={{ label: t('common.back'), onPress: onClose }} />;
}
