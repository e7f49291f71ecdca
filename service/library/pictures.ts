import { notFound } from '../failure';
import type { Service } from '../service';
import { workersBeside } from './beside';
import { readAll } from './bytes';
import { fetchOutside } from './outside';
import { createQueue } from './queue';
import { createRestList } from './restList';
import { type Picture, shrink } from './shrink';

const ANSWER_MS = 15_000;
const LIMITS = { maxBytes: 20_000_000, accept: 'image/*' };
/** So long a picture isn't asked for again that didn't come, or that can't be drawn. */
const MISSING_REST_MS = 10 * 60_000;
const BROKEN_REST_MS = 24 * 3_600_000;
/** Those that people want take a second at most. */
const DRAWING_MS = 8000;
const DRAWN_AT_ONCE = 2;

const drawingsInTurn = createQueue(DRAWN_AT_ONCE);
const drawers = workersBeside<Picture, Buffer | null>('shrinkProcess', DRAWING_MS);

/** Fetches pictures and makes them as small as they are shown. */
export function pictureMaker({ now, closing }: Service) {
  const failures = createRestList();
  const checkFailures = (url: string) => {
    if (failures.isResting(url, now())) throw notFound();
  };
  const restAfter = (url: string, ms: number) => () => {
    failures.rest(url, now() + ms);
    throw notFound();
  };

  /** A drawing is a program. In the service's own threads, four bad ones would keep it from reading any file. */
  const draw = (url: string, picture: Picture) =>
    drawingsInTurn(async () => {
      checkFailures(url); // in another size
      return (await drawers(picture, closing)) ?? Promise.reject(notFound());
    });

  return async ({ url, width, isOurs }: { url: string; width: number; isOurs: boolean }): Promise<Buffer> => {
    checkFailures(url);
    const bytes = await fetchPicture(url).catch(restAfter(url, MISSING_REST_MS));
    const picture = { bytes, width };
    return (isPhoto(bytes) || isOurs ? shrink(picture) : draw(url, picture)).catch(
      restAfter(url, BROKEN_REST_MS),
    );
  };
}

async function fetchPicture(url: string): Promise<Buffer> {
  const { response, body } = await fetchOutside(url, { signal: AbortSignal.timeout(ANSWER_MS), ...LIMITS });
  const isImage = response.ok && response.headers.get('content-type')?.startsWith('image/');
  if (!isImage) throw notFound();
  return readAll(body);
}

/** JPEG, PNG, GIF, WebP or AVIF, by the first bytes. */
const isPhoto = (bytes: Buffer) =>
  /^(?:\xff\xd8\xff|\x89PNG|GIF8|RIFF....WEBP|....ftyp)/s.test(bytes.toString('latin1', 0, 12));
