export type LockScreen = {
  title: string;
  /** Like the channel of a programme. */
  detail?: string;
  pictureUrl?: string | null;
  /** The keys of a headset, for instance. Null where there is nothing to go to. */
  onPrevious: (() => void) | null;
  onNext: (() => void) | null;
  /** Some browsers ask for it when the app is left. */
  onSmallWindow: () => void;
};

/** What a phone shows of the sound outside the app. Returns its end. */
export function showOnLockScreen(shown: LockScreen): () => void {
  const { mediaSession } = navigator;
  if (!mediaSession) return () => {};
  const { title, detail, pictureUrl } = shown;
  mediaSession.metadata = new MediaMetadata({
    title,
    artist: detail,
    artwork: pictureUrl ? [{ src: pictureUrl }] : [],
  });
  const handle = (action: string, handler: (() => void) | null) => {
    try {
      mediaSession.setActionHandler(action as MediaSessionAction, handler);
    } catch {
      // not every browser knows each of them
    }
  };
  handle('previoustrack', shown.onPrevious);
  handle('nexttrack', shown.onNext);
  handle('enterpictureinpicture', shown.onSmallWindow);
  return () => {
    mediaSession.metadata = null;
    for (const action of ['previoustrack', 'nexttrack', 'enterpictureinpicture']) handle(action, null);
  };
}
