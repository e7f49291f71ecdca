import { navigate, navigationRef } from '@/app/navigation';
import { setStage } from '@/playback/launch';
import type { PlaybackRequest } from '@/playback/request';
import '@/native/boot';

/** The whole app, where a test opens any page by its name, and can see what would be played. */
const pages = {
  navigate,
  played: [] as PlaybackRequest[],
  notePlayback: () =>
    setStage({
      place: () => navigationRef.getCurrentRoute()?.key,
      play: (request) => pages.played.push(request),
    }),
};
Object.assign(globalThis, { pages });

export type PhonePages = typeof pages;
