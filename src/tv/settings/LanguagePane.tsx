import { useTranslation } from 'react-i18next';
import { LOCALE_ENDONYMS, type Locale, SUPPORTED_LOCALES, setLocale } from '@/i18n/i18n';
import { Choice, PaneSection } from './Pane';

export function LanguagePane() {
  const { t, i18n } = useTranslation();
  return (
    <PaneSection title={t('settings.language')} footer={t('settings.languageHint')}>
      <Choice
        options={SUPPORTED_LOCALES.map((value) => ({ value, label: LOCALE_ENDONYMS[value] }))}
        value={i18n.language.slice(0, 2) as Locale}
        onChoose={(locale) => void setLocale(locale)}
      />
    </PaneSection>
  );
}
