/*
 * Shows the countries where a sport has leagues, five to a line, and opens the leagues of the one
 * pressed. The slug is turned into a sport first, and that one value feeds the query, the icon and
 * the next page.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { namedCountries, regionFlag } from '@/data/sports/countries';
import { useCountriesOfSport } from '@/data/sports/leagues';
import { sportLabel, sportOfPage } from '@/data/sports/sports';
import { SportIcon } from '@/drawings/SportIcon';
import { openPage } from '@/tv/shell/shell';
import { StateMessage } from '@/tv/ui/StateMessage';
import { theme } from '@/tv/ui/theme';
import { EmblemGrid } from './EmblemGrid';
import { Missing } from './Missing';
import { PageHead } from './PageHead';

/** Where a sport has leagues. */
export function CountriesPage({ sport: slug, name }: { sport: string; name: string }) {
  const { t, i18n } = useTranslation();
  const sport = sportOfPage(slug);
  const query = useCountriesOfSport(sport);
  // Undefined and empty are told apart: without data the query goes to Missing, while a list of
  // length 0 is an answer and gets its own message. Each card's id stays the raw country value,
  // not the translated name, because the press hands it to the next page, which queries by it.
  const countries = query.data;
  return (
    <View style={styles.page}>
      <PageHead
        emblem={<SportIcon sport={sport} size={24} color={theme.colors.accent} />}
        title={`${sportLabel(t, name || sport)} · ${t('matchday.countriesTitle')}`}
      />
      {!countries ? (
        <Missing of={query} />
      ) : countries.length === 0 ? (
        <StateMessage message={t('matchday.countriesEmpty')} />
      ) : (
        <EmblemGrid
          columns={5}
          items={namedCountries(countries, i18n.language, t).map(({ country, name, leagueCount }) => ({
            id: country,
            flag: regionFlag(country),
            name,
            line: t('matchday.leagueCount', { count: leagueCount }),
          }))}
          onItemSelect={({ id }) => openPage('countryLeagues', { sport, country: id })}
          testID="countries"
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1 } });
