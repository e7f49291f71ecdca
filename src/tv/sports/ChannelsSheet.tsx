import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { FixtureCardDto } from '@/api/contracts/sports';
import { useFixtureChannels } from '@/data/sports/fixtureChannels';
import { matchTitle } from '@/data/sports/sports';
import { EmblemGrid } from './EmblemGrid';
import { playMatchChannel } from './playMatchChannel';
import { SheetFrame } from './SheetFrame';

/** The user's own channels that show a match. */
export function ChannelsSheet({ match }: { match: FixtureCardDto }) {
  const { t } = useTranslation();
  const { data: channels = [] } = useFixtureChannels(match.id);
  const [errorKey, setErrorKey] = useState<string | null>(null);
  return (
    <SheetFrame title={t('matchday.bcMine')} note={matchTitle(match)} errorKey={errorKey}>
      <EmblemGrid
        columns={4}
        items={channels.map(({ channelName, groupName, logoUrl }, i) => ({
          id: `${i}`,
          name: channelName,
          line: groupName,
          logoUrl,
        }))}
        onItemSelect={({ index }) => playMatchChannel(channels[index]!, setErrorKey)}
        testID="channels"
      />
    </SheetFrame>
  );
}
