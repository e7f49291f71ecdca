/** Brings a picture into the browser's cache. react-native-web's own way keeps each one in memory for good. */
export const prefetchPicture = (url: string) =>
  new Promise<void>((resolve, reject) => {
    const image = new Image();
    image.onload = () => resolve();
    image.onerror = reject;
    image.src = url;
  });
