const { MediaSource, ManagedMediaSource } = globalThis as typeof globalThis & {
  ManagedMediaSource?: typeof globalThis.MediaSource;
};

/** What fills a player. iPhones have only the one that they manage themselves. */
export const PlayerSource = MediaSource ?? ManagedMediaSource;
