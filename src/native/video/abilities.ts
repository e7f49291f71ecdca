/** iPhones leave it to their own keys. */
export const canSetVolume = (() => {
  const probe = document.createElement('video');
  probe.volume = 0.5;
  return probe.volume === 0.5;
})();

/** Over other apps. */
export const hasSmallWindow = document.pictureInPictureEnabled;
