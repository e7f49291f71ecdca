import { isAdultItem } from '@/data/adult';
import { useCatalogStore } from '@/data/catalog/catalogStore';
import type { HomeItem } from '@/data/home/homeModel';
import type { TvPlaybackRequest } from '@/playback/request';
import { resumePlayback } from '@/playback/resumePlayback';
import {
  catalogTitlePlayback,
  filmOf,
  filmPlayback,
  seriesOf,
  seriesPlayback,
} from '@/playback/titlePlayback';
import { launch } from '@/tv/shell/launch';
import { showMessage } from '@/tv/shell/Message';
import { playChannel } from '@/tv/shell/playChannel';
import { navigate, startPlayback } from '@/tv/shell/shell';

/** OK on a card of a shelf. */
export function openItem(item: HomeItem, showsAdult: boolean) {
  if (!showsAdult && isAdultItem(item, useCatalogStore.getState())) return; // locked since the card was drawn
  if (item.type === 'channel') return playChannel(item.data, { onFailure: () => navigate('live') });
  void launch(
    () => playbackOf(item, showsAdult).catch(() => 'player.errorGeneric'),
    (found) => {
      if (typeof found === 'object' && found) startPlayback(found);
      else if (item.type === 'resume' && item.data.kind === 'live') navigate('live');
      else if (item.type !== 'resume') showMessage(found ?? 'player.errorGeneric');
    },
  );
}

/** What plays, or the text that says why nothing does. */
async function playbackOf(
  item: Exclude<HomeItem, { type: 'channel' }>,
  showsAdult: boolean,
): Promise<TvPlaybackRequest | string | null> {
  switch (item.type) {
    case 'resume':
      return resumePlayback(item.data, useCatalogStore.getState(), showsAdult);
    case 'movie':
      return filmPlayback(filmOf(item.data));
    case 'series':
      return seriesPlayback(seriesOf(item.data));
    case 'tmdbMovie':
    case 'tmdbSeries': {
      const kind = item.type === 'tmdbMovie' ? 'movie' : 'series';
      const found = await catalogTitlePlayback({ kind, tmdbId: item.data.tmdbId });
      return found ?? 'tv.detail.notInPlaylist';
    }
  }
}
