/*
 * Offers the app's languages as a choice and passes the picked one straight to `useAppLanguage`,
 * which also supplies the current value.
 */
import { useTranslation } from 'react-i18next';
import { useAppLanguage } from '@/data/settings/appLanguage';
import { Choice, PaneSection } from './Pane';

export function LanguagePane() {
  const { t } = useTranslation();
  const { options, value, choose } = useAppLanguage();
  return (
    <PaneSection title={t('settings.language')} footer={t('settings.languageHint')}>
      <Choice options={options} value={value} onChoose={choose} />
    </PaneSection>
  );
}
