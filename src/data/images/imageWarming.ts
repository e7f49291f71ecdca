import { LimitedQueue } from '@/data/limitedQueue';
import { bumpCacheBy, CACHE_HIT_MS, isPerfEnabled } from '@/data/perfStore';
import { waitForWorkIdle } from '@/data/workIdle';
import { platform } from '@/native/device';
import { afterInteractions } from '@/native/frames';
import { prefetchPicture } from '@/native/prefetchPicture';
import { nextTurn } from '@/native/turns';
import { artUrl, cardArtUrl, GRID_ART_WIDTH, isProxied, LANDSCAPE_ART_WIDTH } from './images';

type Urls = readonly (string | null | undefined)[];

/** Fetches pictures ahead, as they are. Like all warming it returns at once and never fails. */
export const warmRawImages = (urls: Urls) => warm(urls.map(artUrl));

export const warmCardImages = (urls: Urls) => warm(urls.map((url) => sizedUrl(url, GRID_ART_WIDTH)));

/** A television shows logos as they are; a phone's lists and tiles have them in different sizes. */
export const warmLogos = (urls: Urls, width = GRID_ART_WIDTH) =>
  warm(urls.map((url) => (platform.isTV ? artUrl(url) : cardArtUrl(url, width))));

export const warmLandscapeImages = (urls: Urls) =>
  warm(urls.map((url) => sizedUrl(url, LANDSCAPE_ART_WIDTH)));

/**
 * Fetches a catalog's pictures one by one while the remote rests. Returns what ends it; the next
 * catalog ends it too.
 */
export function warmCatalogImages(art: { posters: Urls; logos: Urls; backdrops: Urls }): () => void {
  bulkRun += 1;
  const run = bulkRun;
  const isOver = () => run !== bulkRun;
  forgetWaitingBulk();
  void feedBulk(
    [
      ...art.posters.map((url) => sizedUrl(url, GRID_ART_WIDTH)),
      ...art.logos.slice(0, MAX_LOGOS).map(artUrl),
      ...art.backdrops.map(artUrl),
    ],
    isOver,
  );
  return () => {
    if (isOver()) return;
    bulkRun += 1;
    forgetWaitingBulk();
  };
}

const MAX_WARMED = 12_000;
const BULK_SLICE = 60;
/** A provider must not be asked for 50,000 logos at every start. */
const MAX_LOGOS = 2000;

/** Everything that was queued, so that nothing is fetched twice. */
const warmed = new Set<string>();
const soon = new LimitedQueue(3, prefetch);
const bulk = new LimitedQueue<string>(1, async (url) => {
  await waitForWorkIdle();
  await prefetch(url);
});
let bulkRun = 0;

function warm(urls: readonly (string | null)[]) {
  for (const url of urls) if (url && claim(url)) soon.add(url);
}

/** True when the picture is still to be fetched: new, or waiting behind the whole catalog. */
function claim(url: string): boolean {
  if (warmed.has(url)) return bulk.take(url);
  if (warmed.size >= MAX_WARMED) warmed.clear();
  warmed.add(url);
  return true;
}

function sizedUrl(url: string | null | undefined, width: number): string | null {
  const sized = cardArtUrl(url, width);
  if (!platform.isTV) return sized;
  const isTransparent = /\.(?:png|gif|webp|svg)(?:$|[?#])/i.test(url?.trim() ?? '');
  return sized && isProxied(sized) && isTransparent ? null : sized;
}

async function feedBulk(urls: readonly (string | null)[], isOver: () => boolean) {
  await afterInteractions();
  for (let from = 0; from < urls.length; from += BULK_SLICE) {
    if (isOver()) return;
    await waitForWorkIdle();
    if (isOver()) return;
    for (const url of urls.slice(from, from + BULK_SLICE)) {
      if (url && !warmed.has(url) && claim(url)) bulk.add(url);
    }
    await nextTurn();
  }
}

function forgetWaitingBulk() {
  for (const url of bulk.takeAll()) warmed.delete(url);
}

async function prefetch(url: string) {
  if (!isPerfEnabled()) return prefetchPicture(url);
  const start = performance.now();
  await prefetchPicture(url);
  countSample(performance.now() - start < CACHE_HIT_MS);
}

let samples = { hits: 0, misses: 0 };

/** In batches: a burst of pictures redraws the overlay once. */
function countSample(hit: boolean) {
  if (samples.hits + samples.misses === 0) {
    setTimeout(() => {
      bumpCacheBy(samples.hits, samples.misses);
      samples = { hits: 0, misses: 0 };
    }, 250);
  }
  if (hit) samples.hits += 1;
  else samples.misses += 1;
}
