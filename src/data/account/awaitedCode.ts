import { z } from 'zod';
import { keyValueStore } from '@/native/keyValueStore';

const KEY = 'tesk.auth.awaitedCode';
/** As long as the code itself. */
const LIFE_MS = 15 * 60_000;

const AwaitedCode = z.object({ step: z.enum(['verify', 'reset']), email: z.string(), at: z.number() });
type AwaitedCode = Pick<z.infer<typeof AwaitedCode>, 'step' | 'email'>;

/** Kept while somebody looks for their code: phones forget a page that is left for another app. */
export const keepAwaitedCode = (awaited: AwaitedCode | null) =>
  (awaited
    ? keyValueStore.set(KEY, JSON.stringify({ ...awaited, at: Date.now() }))
    : keyValueStore.remove(KEY)
  ).catch(() => {}); // then it begins with the address again

export async function readAwaitedCode(): Promise<AwaitedCode | null> {
  const text = await keyValueStore.get(KEY).catch(() => null);
  const awaited = text === null ? null : AwaitedCode.parse(JSON.parse(text));
  return awaited && Date.now() - awaited.at < LIFE_MS ? awaited : null;
}
