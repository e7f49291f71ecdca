/*
 * Offers the app's languages as rows and hands the pressed row's value to useAppLanguage, which
 * also tells which one is chosen. The value doubles as a short code on the row, so 'en' would show
 * as 'EN'.
 */
import { useTranslation } from 'react-i18next';
import { useAppLanguage } from '@/data/settings/appLanguage';
import { ChoiceRow } from '@/phone/ui/Row';
import { Section } from '@/phone/ui/Section';
import { SettingsFrame } from './SettingsFrame';

export function LanguagePage() {
  const { t } = useTranslation();
  const { options, value, choose } = useAppLanguage();
  return (
    <SettingsFrame title={t('settings.language')}>
      <Section note={t('settings.languageHint')}>
        {options.map((option) => (
          <ChoiceRow
            key={option.value}
            title={option.label}
            value={option.value.toUpperCase()}
            isChosen={option.value === value}
            onChoose={() => choose(option.value)}
          />
        ))}
      </Section>
    </SettingsFrame>
  );
}
