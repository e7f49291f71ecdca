/*
 * Lets the user mark countries as chips, several at a time. The hook owns the list and the choice;
 * a press goes straight to its toggle, and the chips are drawn again from the list it returns, so
 * the page keeps no copy of its own.
 */
import { useTranslation } from 'react-i18next';
import { Text } from 'react-native';
import { brandInfo } from '@/brand';
import { useSportsCountries } from '@/data/settings/sportsCountries';
import { ChipChoice } from '@/phone/ui/ChipChoice';
import { Block, Section } from '@/phone/ui/Section';
import { text } from '@/phone/ui/theme';
import { OwnSettings } from './OwnSettings';
import { SettingsFrame } from './SettingsFrame';

/** Whose broadcasters come first among the channels of a match. */
export function SportsCountriesPage() {
  const { t } = useTranslation();
  // What is left after these three are taken out is passed on whole as the editor of OwnSettings.
  const { countries, toggle, feedbackKey, ...editor } = useSportsCountries();
  // ChipChoice asks by code: with DE chosen and FR not, the set holds DE alone and isChosen('FR')
  // is false.
  const chosen = new Set(countries.filter(({ isChosen }) => isChosen).map(({ code }) => code));
  return (
    <SettingsFrame title={t('settings.mdTitle', { sports: brandInfo.sportsSectionName })}>
      <OwnSettings editor={editor}>
        <Section
          title={t('settings.prefSportsCountries')}
          note={t('settings.prefSportsCountriesHint')}
          feedbackKey={feedbackKey}
        >
          <Block>
            <ChipChoice
              isMultiple
              label={t('settings.prefSportsCountries')}
              options={countries.map(({ code, flag }) => ({
                value: code,
                label: code,
                icon: <Text style={text.body}>{flag}</Text>,
              }))}
              isChosen={(code) => chosen.has(code)}
              onPress={toggle}
            />
          </Block>
        </Section>
      </OwnSettings>
    </SettingsFrame>
  );
}
