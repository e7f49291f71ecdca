/*
 * Lists the leagues of one sport in one country as a single column of tiles and opens the league
 * that is pressed. The query's rows are turned into tile items with their follow marks, and those
 * items then decide what the page shows: the list, an empty message or the state of the query.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { useFollowMarks } from '@/data/follows';
import { regionFlag, regionName } from '@/data/sports/countries';
import { useLeaguesOfCountry } from '@/data/sports/leagues';
import { leagueCrestUrl, sportOfPage } from '@/data/sports/sports';
import { FocusList } from '@/native/list/FocusList';
import { openPage } from '@/tv/shell/shell';
import { StateMessage } from '@/tv/ui/StateMessage';
import { text, tvMetrics } from '@/tv/ui/theme';
import { drawEntityTile, type EntityTileItem } from './EntityTile';
import { Missing } from './Missing';
import { PageHead } from './PageHead';

/** All leagues of one sport in a country; `country` as the service names it. */
export function CountryLeaguesPage({ sport, country }: { sport: string; country: string }) {
  const { t, i18n } = useTranslation();
  // The country goes into the query untranslated; only the title below puts it into the user's
  // language.
  const query = useLeaguesOfCountry(sportOfPage(sport), country);
  const isFollowed = useFollowMarks('league');
  // Stays undefined until there is data, which leaves out the count in the head as well. An empty
  // answer gives an empty array, so the head then shows a count of 0 above the empty message.
  const items = query.data?.map(
    (league): EntityTileItem => ({
      id: league.id,
      name: league.name,
      line: league.currentSeason,
      crestUrl: leagueCrestUrl(league),
      isRound: false,
      isFollowed: isFollowed(league),
    }),
  );
  // The press reads the name from the same items the list draws, so the index fits, and the league
  // page has a name to show before its own query answers.
  return (
    <View style={styles.page}>
      <PageHead
        emblem={<Text style={styles.flag}>{regionFlag(country)}</Text>}
        title={regionName(country, i18n.language, t)}
        note={items && t('matchday.leagueCount', { count: items.length })}
      />
      {!items ? (
        <Missing of={query} />
      ) : items.length === 0 ? (
        <StateMessage message={t('matchday.countryLeaguesEmpty')} />
      ) : (
        <FocusList
          items={items}
          lineSize={56}
          drawItem={drawEntityTile}
          hasTVPreferredFocus
          onItemSelect={({ id, index }) => openPage('league', { id, name: items[index]!.name })}
          style={styles.list}
          testID="leagues"
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  flag: { ...text.body, fontSize: 28, lineHeight: 34 },
  list: { flex: 1, width: 620, marginLeft: tvMetrics.contentLeft, marginBottom: tvMetrics.overscanY },
});
