/*
 * Lists the countries where a match is shown and, in a second sheet over the first, the stations
 * of the country that was picked. The first sheet gets all stations and groups them; the second
 * receives its group ready made and asks for nothing itself. Both count what the user has in the
 * library, but only a station in the second leads to a channel. When tuning in calls back, both
 * sheets are closed together.
 */
import { useTranslation } from 'react-i18next';
import type { FixtureCardDto } from '@/api/contracts/sports';
import { useCatalogStore } from '@/data/catalog/catalogStore';
import {
  type BroadcastCountry,
  broadcastCountries,
  isInLibrary,
  stationNote,
} from '@/data/sports/broadcasters';
import { regionName } from '@/data/sports/countries';
import { channelOfStation } from '@/data/sports/fixtureChannels';
import { useBroadcasters } from '@/data/sports/match';
import { matchTitle } from '@/data/sports/sports';
import { useTuneIn } from '@/playback/useTuneIn';
import { closeOverlay, openOverlay } from '@/tv/shell/shell';
import { StateMessage } from '@/tv/ui/StateMessage';
import { EmblemGrid } from './EmblemGrid';
import { Missing } from './Missing';
import { SheetFrame } from './SheetFrame';

/** Who shows a match, country by country, and what of it the user has. */
export function BroadcastersSheet({ match }: { match: FixtureCardDto }) {
  const { t, i18n } = useTranslation();
  const query = useBroadcasters(match.id);
  // The empty list only lets the counts below work before there is data. Whether data has come is
  // asked of query.data itself, so that loading or failing is not mistaken for a match without
  // stations.
  const stations = query.data ?? [];
  const countries = broadcastCountries(stations);
  const ownCount = stations.filter(isInLibrary).length;
  // Facts that don't apply are false and are filtered out before joining. With 12 stations in 3
  // countries and none in the library, the note has three parts; with no stations, just the match.
  const facts = [
    matchTitle(match),
    stations.length > 0 && t('matchday.bcChannelCount', { count: stations.length }),
    stations.length > 0 && t('matchday.bcCountryCount', { count: countries.length }),
    ownCount > 0 && t('matchday.bcSheetMatched', { count: ownCount }),
  ];
  return (
    <SheetFrame title={t('matchday.bcSheetTitle')} note={facts.filter(Boolean).join('   ·   ')}>
      {!query.data ? (
        <Missing of={query} />
      ) : countries.length === 0 ? (
        <StateMessage message={t('matchday.bcSheetEmpty')} />
      ) : (
        <EmblemGrid
          columns={5}
          items={countries.map(({ id, flag, stations: { length }, inLibrary }) => ({
            id,
            flag,
            name: regionName(id, i18n.language, t),
            line:
              inLibrary > 0
                ? t('matchday.bcInListCount', { count: inLibrary })
                : t('matchday.bcChannelCount', { count: length }),
          }))}
          onItemSelect={({ index }) => {
            // The items are mapped from countries one to one, so the index fits both. Sorting or
            // filtering only the items would open the wrong country.
            const country = countries[index]!;
            // The country is held by the closure, so the open sheet keeps the list it was opened
            // with, even if the query brings a new one.
            openOverlay(() => <StationsSheet country={country} />);
          }}
          testID="countries"
        />
      )}
    </SheetFrame>
  );
}

/** From under the player: this sheet, and the one with the countries. */
function backToTheMatch() {
  // Each call takes one overlay off the top, so this is right only while the two sheets are the
  // topmost: of page, countries and stations, the page is left.
  closeOverlay();
  closeOverlay();
}

type StationsSheetProps = { country: BroadcastCountry };

function StationsSheet({ country: { id, flag, stations, inLibrary } }: StationsSheetProps) {
  const { t, i18n } = useTranslation();
  // The store's getter is handed over instead of its state, so the sheet doesn't follow the
  // catalog and the hook can read it when needed.
  const { tuneIn, failureKey } = useTuneIn(useCatalogStore.getState, backToTheMatch);
  const counts = [
    t('matchday.bcChannelCount', { count: stations.length }),
    inLibrary > 0 && t('matchday.bcInListCount', { count: inLibrary }),
  ];
  // The position serves as id, so stations of the same name stay apart. Those outside the library
  // are dimmed, not left out, which keeps the indexes of items and stations equal.
  return (
    <SheetFrame
      title={`${flag}  ${regionName(id, i18n.language, t)}`}
      note={counts.filter(Boolean).join(' · ')}
      errorKey={failureKey}
    >
      <EmblemGrid
        columns={4}
        items={stations.map((station, i) => ({
          id: `${i}`,
          name: station.name,
          line: stationNote(station, t),
          logoUrl: station.logoUrl,
          isDim: !isInLibrary(station),
        }))}
        onItemSelect={({ index }) => {
          // Where no channel is found for the station, OK does nothing.
          const channel = channelOfStation(stations[index]!);
          if (channel) tuneIn(channel);
        }}
        testID="stations"
      />
    </SheetFrame>
  );
}
