/*
 * Draws one chip per country, with its flag and code, and a press on a chip toggles that country
 * through `useSportsCountries`. Until the hook is ready, a waiting pane stands in its place.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { brandInfo } from '@/brand';
import { useSportsCountries } from '@/data/settings/sportsCountries';
import { TvButton } from '@/tv/ui/TvButton';
import { text } from '@/tv/ui/theme';
import { PaneSection } from './Pane';
import { OwnSettingsWait } from './PaneWait';

/** Whose broadcasters come first among the channels of a match. */
export function CountriesPane() {
  const { t } = useTranslation();
  // Whatever isn't named here is gathered in `editor` for the waiting pane, which thus gets the
  // hook's remaining fields unchanged.
  const { isReady, feedbackKey, countries, toggle, ...editor } = useSportsCountries();
  // The waiting pane has a title of its own, made with the brand's name for the sports section.
  if (!isReady) {
    const title = t('settings.mdTitle', { sports: brandInfo.sportsSectionName });
    return <OwnSettingsWait title={title} of={editor} />;
  }
  // A feedback message takes the footer from the hint for as long as there is one.
  return (
    <PaneSection
      title={t('settings.prefSportsCountries')}
      footer={t(feedbackKey ?? 'settings.prefSportsCountriesHint')}
    >
      <View style={styles.chips}>
        {countries.map(({ code, flag, isChosen }) => (
          <TvButton
            key={code}
            kind="ghost"
            size="compact"
            selected={isChosen}
            checked={isChosen}
            icon={() => <Text style={text.body}>{flag}</Text>}
            label={code}
            onSelect={() => toggle(code)}
          />
        ))}
      </View>
    </PaneSection>
  );
}

const styles = StyleSheet.create({ chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 4 } });
