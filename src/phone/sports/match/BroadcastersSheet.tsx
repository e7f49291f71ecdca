/*
 * Shows the stations that carry a match in a bottom sheet, grouped under a heading for each
 * country. The sheet and `Stations` both read `useBroadcasters` with the same id: one counts what
 * the user has for the hint, the other flattens the groups into rows. A tap on a station that has
 * a channel is handed up through `onTuneIn`; playing it and closing the sheet are left to the
 * owner.
 */
import { memo, useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import type { BroadcastStationDto, FixtureCardDto } from '@/api/contracts/sports';
import { useSteady } from '@/app/useSteady';
import { groupByCountry, isInLibrary, stationNote } from '@/data/sports/broadcasters';
import { regionName } from '@/data/sports/countries';
import { channelOfStation, type MatchChannel } from '@/data/sports/fixtureChannels';
import { useBroadcasters } from '@/data/sports/match';
import { matchTitle } from '@/data/sports/sports';
import { ScrollList } from '@/native/list/ScrollList';
import { BottomSheet } from '@/phone/ui/BottomSheet';
import { EmptyState } from '@/phone/ui/EmptyState';
import { space, text } from '@/phone/ui/theme';
import { Missing } from '../ui/Missing';
import { STATION_ROW, StationRow } from './StationRow';

type BroadcastersSheetProps = {
  match: FixtureCardDto;
  isOpen: boolean;
  onClose: () => void;
  onTuneIn: (channel: MatchChannel) => void;
};

/** Who shows a match, country by country. What the user has of it plays. */
export function BroadcastersSheet({ match, isOpen, onClose, onTuneIn }: BroadcastersSheetProps) {
  const { t } = useTranslation();
  const { data: stations } = useBroadcasters(match.id);
  // Is 0 until the stations are loaded. The second line of the hint is then `false`, and
  // `filter(Boolean)` drops it before the join, so no blank line is left.
  const ownCount = stations?.filter(isInLibrary).length ?? 0;
  return (
    <BottomSheet
      isOpen={isOpen}
      onClose={onClose}
      title={t('matchday.bcSheetTitle')}
      hint={[matchTitle(match), ownCount > 0 && t('matchday.bcSheetMatched', { count: ownCount })]
        .filter(Boolean)
        .join('\n')}
    >
      <Stations matchId={match.id} onTuneIn={onTuneIn} />
    </BottomSheet>
  );
}

function Stations({ matchId, onTuneIn }: { matchId: string; onTuneIn: (channel: MatchChannel) => void }) {
  const { t, i18n } = useTranslation();
  const query = useBroadcasters(matchId);
  const { height } = useWindowDimensions();
  // `ListedStation` is memoized, which helps only if this callback stays the same from render to
  // render.
  const tuneIn = useSteady(onTuneIn);
  // The language is among the dependencies because the headings hold translated names. A station's
  // id is made of its country and its place there: a country `fr` with two stations gives `fr`,
  // `fr 0` and `fr 1`, so a station listed under two countries causes no clash.
  const rows = useMemo(
    () =>
      groupByCountry(query.data ?? []).flatMap(({ id, flag, stations }): Row[] => [
        {
          id,
          isHeading: true,
          title: `${flag}  ${regionName(id, i18n.language, t)}`,
          count: stations.length,
        },
        ...stations.map((station, i) => ({ id: `${id} ${i}`, station })),
      ]),
    [query.data, i18n.language, t],
  );
  // No rows may mean no answer yet, a failure, or an answer without stations; `query.data` is
  // there only in the last case.
  if (rows.length === 0)
    return (
      <View style={styles.state}>
        {query.data ? (
          <EmptyState title={t('matchday.broadcast')} body={t('matchday.bcSheetEmpty')} />
        ) : (
          <Missing of={query} title={t('matchday.broadcast')} />
        )}
      </View>
    );
  // The list is as high as its rows together, up to half the window. In a window of 800, rows of
  // 250 give a list of 250, while rows of 1200 give one of 400 that scrolls. `flex: 'none'` lets
  // that height count.
  const whole = rows.reduce((sum, row) => sum + heightOf(row), 0);
  return (
    <ScrollList
      items={rows}
      sizeOf={heightOf}
      drawItem={(row) =>
        row.isHeading ? (
          <View style={styles.country}>
            <Text numberOfLines={1} style={styles.name}>
              {row.title}
            </Text>
            <Text style={text.figures}>{row.count}</Text>
          </View>
        ) : (
          <ListedStation station={row.station} onTuneIn={tuneIn} />
        )
      }
      label={t('matchday.bcSheetTitle')}
      style={{ flex: 'none', height: Math.min(whole, height / 2) }}
    />
  );
}

/**
 * Stations may leave `isHeading` out, and the check for it still tells TypeScript which of the two
 * a row is.
 */
type Row =
  | { id: string; isHeading: true; title: string; count: number }
  | { id: string; isHeading?: false; station: BroadcastStationDto };

/**
 * Used for the sum and in the style `country`, so that the reckoned and the drawn height agree.
 */
const HEADING_HEIGHT = 40;

function heightOf(row: Row) {
  if (row.isHeading) return HEADING_HEIGHT;
  // A station in the library also gets a line with its note. `ListedStation` makes the same test
  // for that line, so the two must change together.
  return isInLibrary(row.station) ? STATION_ROW.withLongNames : STATION_ROW.height;
}

type ListedStationProps = { station: BroadcastStationDto; onTuneIn: (channel: MatchChannel) => void };

/**
 * A station without a channel gets no `onPlay`. That test is separate from `isInLibrary`, which
 * decides on the note.
 */
const ListedStation = memo(function ListedStation({ station, onTuneIn }: ListedStationProps) {
  const { t } = useTranslation();
  const channel = channelOfStation(station);
  return (
    <StationRow
      name={station.name}
      line={isInLibrary(station) ? stationNote(station, t) : null}
      logoUrl={station.logoUrl}
      onPlay={channel ? () => onTuneIn(channel) : undefined}
    />
  );
});

/**
 * Without rows there is no sum to take a height from, so the empty and the missing state have a
 * fixed one.
 */
const styles = StyleSheet.create({
  state: { height: 240 },
  country: {
    height: HEADING_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: space.md,
  },
  name: { ...text.label, flex: 1, fontWeight: '700' },
});
