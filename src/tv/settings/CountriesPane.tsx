import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { brandInfo } from '@/brand';
import { useSportsCountries } from '@/data/settings/sportsCountries';
import { TvButton } from '@/tv/ui/TvButton';
import { text } from '@/tv/ui/theme';
import { GuestNote } from './GuestNote';
import { PaneSection } from './Pane';

/** Whose broadcasters come first among the channels of a match. */
export function CountriesPane() {
  const { t } = useTranslation();
  const { isSignedIn, isReady, feedbackKey, countries, toggle } = useSportsCountries();
  if (!isReady) {
    const title = t('settings.mdTitle', { sports: brandInfo.sportsSectionName });
    return <GuestNote title={title} isSignedIn={isSignedIn} />;
  }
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
