/*
 * Sends a selected home item where its type leads: a channel to playback, a film or series to its
 * page, and something begun to a resume that launch carries out.
 */
import { isAdultItem } from '@/data/adult';
import { useCatalogStore } from '@/data/catalog/catalogStore';
import type { HomeItem } from '@/data/home/homeModel';
import { resumePlayback } from '@/playback/resumePlayback';
import { launch } from '@/tv/shell/launch';
import { showMessage } from '@/tv/shell/Message';
import { playChannel } from '@/tv/shell/playChannel';
import { navigate, openPage, startPlayback } from '@/tv/shell/shell';

/** OK on a card of a shelf. */
export function openItem(item: HomeItem, showsAdult: boolean) {
  // Read at the moment of the press, outside React, so the lock check and the resume work on the
  // same library.
  const library = useCatalogStore.getState();
  if (!showsAdult && isAdultItem(item, library)) return; // locked since the card was drawn
  switch (item.type) {
    case 'channel':
      return playChannel(item.data, { onFailure: () => navigate('live') });
    case 'movie':
    case 'tmdbMovie':
      return openPage('film', { film: item.data });
    case 'series':
    case 'tmdbSeries':
      return openPage('series', { series: item.data });
    case 'resume':
      // A rejected resume becomes null, so an error and an absent playback end alike: live TV for
      // a live item, a message for others.
      return void launch(
        () => resumePlayback(item.data, library, showsAdult).catch(() => null),
        (playback) => {
          if (playback) startPlayback(playback);
          else if (item.data.kind === 'live') navigate('live');
          else showMessage('tv.detail.noSource');
        },
      );
  }
}
