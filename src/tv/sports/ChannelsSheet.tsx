/*
 * Fills a sheet with the channels found for a match, four to a line, and tunes to the one pressed.
 * A failed tune-in comes back as a text key, which the sheet's frame shows as its error.
 */
import { useTranslation } from 'react-i18next';
import type { FixtureCardDto } from '@/api/contracts/sports';
import { useCatalogStore } from '@/data/catalog/catalogStore';
import { useFixtureChannels } from '@/data/sports/fixtureChannels';
import { matchTitle } from '@/data/sports/sports';
import { useTuneIn } from '@/playback/useTuneIn';
import { EmblemGrid } from './EmblemGrid';
import { SheetFrame } from './SheetFrame';

/** The user's own channels that show a match. */
export function ChannelsSheet({ match }: { match: FixtureCardDto }) {
  const { t } = useTranslation();
  // Falls back to an empty list so that the cards can be mapped before there is data. A press
  // finds its channel by position in this array, so the cards must keep its order.
  const { data: channels = [] } = useFixtureChannels(match.id);
  const { tuneIn, failureKey } = useTuneIn(useCatalogStore.getState);
  return (
    <SheetFrame title={t('matchday.bcMine')} note={matchTitle(match)} errorKey={failureKey}>
      <EmblemGrid
        columns={4}
        items={channels.map(({ channelName, groupName, logoUrl }, i) => ({
          id: `${i}`,
          name: channelName,
          line: groupName,
          logoUrl,
        }))}
        onItemSelect={({ index }) => tuneIn(channels[index]!)}
        testID="channels"
      />
    </SheetFrame>
  );
}
