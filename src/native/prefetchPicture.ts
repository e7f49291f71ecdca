/**
 * Brings a picture into the browser's cache and nowhere else. In an `Image` each SVG is a page of its own to
 * Chromium, and when it throws away those of a thousand logos, the screen stands still.
 */
export async function prefetchPicture(url: string) {
  const link = document.createElement('link');
  const loader = link.relList.supports('prefetch')
    ? Object.assign(link, { rel: 'prefetch', href: url })
    : Object.assign(new Image(), { src: url });
  try {
    await new Promise((resolve, reject) => {
      Object.assign(loader, { onload: resolve, onerror: reject });
      document.head.append(loader);
    });
  } finally {
    loader.remove();
  }
}
