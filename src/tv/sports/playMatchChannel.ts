import { useCatalogStore } from '@/data/catalog/catalogStore';
import { channelOf, type MatchChannel } from '@/data/sports/fixtureChannels';
import { playChannel } from '@/tv/shell/playChannel';

/** Says by a text key why it can't be played, and null as long as it may. */
export function playMatchChannel(channel: MatchChannel, sayWhyNot: (reasonKey: string | null) => void) {
  sayWhyNot(null);
  playChannel(channelOf(channel, useCatalogStore.getState()), { onFailure: sayWhyNot });
}
