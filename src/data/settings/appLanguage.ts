import { useTranslation } from 'react-i18next';
import { LOCALE_ENDONYMS, type Locale, SUPPORTED_LOCALES, setLocale } from '@/i18n/i18n';

const OPTIONS = SUPPORTED_LOCALES.map((value) => ({ value, label: LOCALE_ENDONYMS[value] }));

/** The language of the interface, and those that there are, each by its own name. */
export function useAppLanguage() {
  const { i18n } = useTranslation();
  const value = i18n.language.slice(0, 2) as Locale;
  return {
    options: OPTIONS,
    value,
    name: LOCALE_ENDONYMS[value] ?? i18n.language,
    choose: (locale: Locale) => void setLocale(locale),
  };
}
