import { setMaxListeners } from 'node:events';
import { fetch } from 'undici';
import type { Failure } from '../failure';
import { limited, readAll } from '../library/bytes';
import { PATIENCE_MS } from './answers';
import { notAvailable, troubleThere } from './failures';
import { isFreeSportsKey, type SourceKeys, type SourceName } from './keys';

const ANSWER_MS = 15_000;
const MAX_BYTES = 10_000_000;
/** A trouble that goes on is told again after so long. */
const TOLD_AGAIN_MS = 6 * 3_600_000;
/** However long a source asks to wait, it is tried again after so much. */
const LONGEST_PAUSE_MS = 3_600_000;

export type SourceAnswer = {
  status: number;
  headers: { get(name: string): string | null };
  /** Undefined when there was none. */
  body: unknown;
};

export type Turn = {
  /**
   * What nobody is waiting for lets everything else go first, and waits as long as the source asks for. What
   * somebody is waiting for fails at once when that would take too long.
   */
  isUrgent?: boolean;
  /**
   * For what can be done without: once more than this share of all that may be asked for now is used up, it
   * fails at once and leaves the rest to what can't.
   */
  share?: number;
};

type Question = Turn & {
  method?: 'GET' | 'POST' | 'DELETE';
  headers?: Record<string, string>;
  /** Sent as JSON. */
  body?: object;
};

/** A public source, asked no faster than it allows. */
export type Source = {
  /** How people know it. */
  title: string;
  /**
   * Answers of 500 and above, none at all and those that can't be read are failures; what other answers
   * mean is for the caller to say. Questions that change nothing are asked again after a "too many".
   */
  ask: (address: string, question?: Question) => Promise<SourceAnswer>;
  /** The failure for a key that was refused. */
  refused: () => Failure;
  /** The failure for an answer that is of no use; the log tells the reason once. */
  trouble: (answer: SourceAnswer) => Failure;
};

/** By what they are asked for. */
export type Sources = { [Name in SourceName]?: Source & NonNullable<SourceKeys[Name]> };

type Manners = {
  title: string;
  most: number;
  perMs: number;
  /** After a "too many" that doesn't say how long. */
  pauseMs: number;
};

const MANNERS: Record<SourceName, Manners> = {
  titles: { title: 'TMDB', most: 35, perMs: 1000, pauseMs: 10_000 },
  trakt: { title: 'Trakt', most: 450, perMs: 300_000, pauseMs: 10_000 },
  subtitles: { title: 'OpenSubtitles', most: 5, perMs: 1000, pauseMs: 10_000 },
  sports: { title: 'TheSportsDB', most: 30, perMs: 60_000, pauseMs: 60_000 },
};

export function createSources(keys: SourceKeys, now: () => number, closing: AbortSignal): Sources {
  setMaxListeners(0, closing); // one for each question that waits
  const names = Object.keys(keys) as SourceName[];
  const mannersOf = (name: SourceName) =>
    name === 'sports' && !isFreeSportsKey(keys.sports!.key)
      ? { ...MANNERS.sports, most: 100 }
      : MANNERS[name];
  return Object.fromEntries(
    names.map((name) => [name, { ...createSource(mannersOf(name), now, closing), ...keys[name] }]),
  );
}

function createSource(
  { title, most, perMs, pauseMs }: Manners,
  now: () => number,
  closing: AbortSignal,
): Source {
  // Where it takes long until more may be asked, most of it is left to those who wait.
  const mostBehind = perMs >= 60_000 ? Math.floor(most / 3) : most;
  const startedAt: number[] = [];
  const toldAt = new Map<string, number>();
  let pausedUntil = 0;
  let urgent = 0;

  /** Never with an address: it can hold a key. */
  const tell = (reason: string) => {
    if (now() - (toldAt.get(reason) ?? Number.NEGATIVE_INFINITY) < TOLD_AGAIN_MS) return;
    toldAt.set(reason, now());
    console.warn(`${title} ${reason}`);
  };
  const failed = (reason: string) => {
    if (!closing.aborted) tell(reason);
    return troubleThere();
  };

  async function myTurn({ isUrgent = true, share = 1 }: Turn) {
    const isUsedUp = startedAt.at(-Math.floor(most * share))! + perMs > now();
    if (share < 1 && (isUsedUp || pausedUntil > now())) throw troubleThere();
    if (isUrgent) urgent += 1;
    try {
      for (;;) {
        if (startedAt.at(-1)! > now()) {
          startedAt.length = 0; // the clock was set back
          pausedUntil = 0;
        }
        if (isUrgent && pausedUntil - now() > PATIENCE_MS) throw failed(TOO_MANY);
        const former = startedAt.at(isUrgent ? -most : -mostBehind);
        const freeAt = Math.max(pausedUntil, former === undefined ? 0 : former + perMs);
        const waitMs = freeAt - now();
        if (waitMs <= 0 && (isUrgent || urgent === 0)) break;
        await pause(Math.min(Math.max(waitMs, 20), 1000), closing);
      }
      startedAt.push(now());
      if (startedAt.length > most) startedAt.shift();
    } finally {
      if (isUrgent) urgent -= 1;
    }
  }

  const ask: Source['ask'] = async (address, question = {}) => {
    const { method = 'GET', headers = {}, body } = question;
    for (let attempt = 1; ; attempt++) {
      await myTurn(question);
      const response = await fetch(address, {
        method,
        headers: {
          Accept: 'application/json',
          ...(body && { 'Content-Type': 'application/json' }),
          ...headers,
        },
        body: body && JSON.stringify(body),
        signal: AbortSignal.any([closing, AbortSignal.timeout(ANSWER_MS)]),
      }).catch(() => {
        throw failed('does not answer');
      });
      const text = await readAll(limited(response.body ?? [], MAX_BYTES)).catch(() => {
        throw failed('broke off its answer');
      });
      if (response.status === 429) {
        tell(TOO_MANY);
        const waitMs = waitOf(response.headers.get('retry-after')) ?? pauseMs;
        pausedUntil = now() + Math.min(waitMs, LONGEST_PAUSE_MS);
        if (method === 'GET' && attempt < 3) continue;
      }
      if (response.status >= 500) throw failed(`answers ${response.status}`);
      const { status } = response;
      return { status, headers: response.headers, body: parsed(text.toString(), status) };
    }
  };

  function parsed(text: string, status: number): unknown {
    if (!text.trim()) return undefined;
    try {
      return JSON.parse(text);
    } catch {
      if (status >= 400) return undefined; // a refusal in plain words
      throw failed(NO_DATA);
    }
  }

  return {
    title,
    ask,
    trouble: (answer) => failed(reasonOf(answer)),
    refused: () => {
      tell('refuses its key');
      return notAvailable();
    },
  };
}

const TOO_MANY = 'asks to wait';
const NO_DATA = 'answers with something else than data';

function reasonOf({ status, body }: SourceAnswer): string {
  if (status === 429) return TOO_MANY;
  if (status >= 300) return `answers ${status}`;
  return body === undefined ? 'answers with nothing' : NO_DATA;
}

/** Seconds; the date that it may be instead is not worth reading. */
const waitOf = (header: string | null) => (Number(header) > 0 ? Number(header) * 1000 : null);

const pause = (ms: number, signal: AbortSignal) =>
  new Promise<void>((resolve, reject) => {
    signal.throwIfAborted();
    const end = () => {
      clearTimeout(timer);
      reject(signal.reason);
    };
    const timer = setTimeout(() => {
      signal.removeEventListener('abort', end);
      resolve();
    }, ms);
    signal.addEventListener('abort', end, { once: true });
  });
