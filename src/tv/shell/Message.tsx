/*
 * Turns a translation key into an overlay with the message and a single back button; the text is
 * looked up while drawing, so it follows the current language.
 */
import { useTranslation } from 'react-i18next';
import { StateMessage } from '@/tv/ui/StateMessage';
import { closeOverlay, openOverlay } from './shell';

/** Says why something can't be opened. */
export const showMessage = (textKey: string) => openOverlay(() => <Message textKey={textKey} />);

function Message({ textKey }: { textKey: string }) {
  const { t } = useTranslation();
  return <StateMessage message={t(textKey)} retry={{ label: t('common.back'), onPress: closeOverlay }} />;
}
