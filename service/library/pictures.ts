import { notFound } from '../failure';
import type { Service } from '../service';
import { workersBeside } from './beside';
import { readAll } from './bytes';
import { fetchOutside } from './outside';
import { createQueue } from './queue';
import { createRestList } from './restList';
import { isQuickPhoto, type Picture, shrink } from './shrink';

const ANSWER_MS = 15_000;
const LIMITS = { maxBytes: 20_000_000, accept: 'image/*' };
/** So long a picture isn't asked for again that didn't come, or that can't be drawn. */
const MISSING_REST_MS = 10 * 60_000;
const BROKEN_REST_MS = 24 * 3_600_000;
/** Those that people want take a second at most. */
const DRAWING_MS = 8000;
const DRAWN_AT_ONCE = 2;
/** A silent host holds up no other, and no list fills the memory with pictures that wait to be drawn. */
const AT_ONCE_FROM_HOST = 6;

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

  /** In the service's own threads, four bad ones would keep it from reading any file. */
  const drawBeside = (url: string, picture: Picture) =>
    drawingsInTurn(async () => {
      checkFailures(url); // in another size
      return (await drawers(picture, closing)) ?? Promise.reject(notFound());
    });

  const draw = async ({ url, width, isOurs, isPublic }: Wanted, bytes: Buffer) => {
    const isQuick = isOurs || (isPhoto(bytes) && (isPublic || (await isQuickPhoto(bytes))));
    return isQuick ? shrink({ bytes, width }) : drawBeside(url, { bytes, width });
  };

  return async (wanted: Wanted): Promise<Buffer> => {
    const { url } = wanted;
    checkFailures(url);
    const patience = AbortSignal.timeout(ANSWER_MS);
    return inTurnOfHost(new URL(url).hostname, async () => {
      if (patience.aborted) throw notFound();
      const bytes = await fetchPicture(url).catch(restAfter(url, MISSING_REST_MS));
      return draw(wanted, bytes).catch(restAfter(url, BROKEN_REST_MS));
    });
  };
}

type Wanted = {
  url: string;
  width: number;
  isOurs: boolean;
  /** A public source's, which takes no pictures that are long to draw. */
  isPublic: boolean;
};

type Host = { inTurn: ReturnType<typeof createQueue<void>>; pictures: number };

const hosts = new Map<string, Host>();

async function inTurnOfHost<Result>(name: string, job: () => Promise<Result>): Promise<Result> {
  const host = hosts.get(name) ?? { inTurn: createQueue(AT_ONCE_FROM_HOST), pictures: 0 };
  hosts.set(name, host);
  host.pictures++;
  try {
    return await host.inTurn(job);
  } finally {
    if (--host.pictures === 0) hosts.delete(name);
  }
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
