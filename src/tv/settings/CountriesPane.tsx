import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { brandInfo } from '@/brand';
import { toggled } from '@/data/groupPreferences';
import { flagOf } from '@/data/sports/countries';
import { usePreferencesEditor } from '@/data/usePreferencesEditor';
import { TvButton } from '@/tv/ui/TvButton';
import { text } from '@/tv/ui/theme';
import { GuestNote } from './GuestNote';
import { PaneSection } from './Pane';

const COUNTRIES = 'TR GB US DE FR ES IT PT NL BE CH AT GR PL RO RU UA AZ SA QA AE BR AR CA'.split(' ');

/** Whose broadcasters come first among the channels of a match. */
export function CountriesPane() {
  const { t } = useTranslation();
  const { isSignedIn, preferences, save, feedbackKey } = usePreferencesEditor();
  if (!isSignedIn || !preferences) {
    const title = t('settings.mdTitle', { sports: brandInfo.sportsSectionName });
    return <GuestNote title={title} isSignedIn={isSignedIn} />;
  }
  return (
    <PaneSection
      title={t('settings.prefSportsCountries')}
      footer={t(feedbackKey ?? 'settings.prefSportsCountriesHint')}
    >
      <View style={styles.chips}>
        {COUNTRIES.map((code) => (
          <TvButton
            key={code}
            kind="ghost"
            size="compact"
            selected={preferences.sportsCountries.includes(code)}
            icon={() => <Text style={text.body}>{flagOf(code)}</Text>}
            label={code}
            onSelect={() =>
              void save(({ sportsCountries }) => ({ sportsCountries: toggled(sportsCountries, code) }))
            }
          />
        ))}
      </View>
    </PaneSection>
  );
}

const styles = StyleSheet.create({ chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 4 } });
