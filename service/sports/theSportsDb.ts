import { Failure, notFound } from '../failure';
import type { Service } from '../service';
import { isFreeSportsKey } from '../sources/keys';
import type { Turn } from '../sources/source';

/** A row of an answer. All its values are texts, and empty ones are left out. */
export type Row = Partial<Record<string, string>>;

type Question = Record<string, string>;

/**
 * The rows of an answer, whatever it calls them; none when it says that it found none. Undefined when it
 * was empty, which says nothing.
 */
export const askSportsDb = (service: Service, file: string, question: Question, turn?: Turn) =>
  ask(
    service,
    (url, key) => `${url}/v1/json/${encodeURIComponent(key)}/${file}.php?${query(question)}`,
    turn,
  );

/** All matches that run. With the free key only those in football. */
export const askLivescore = (service: Service) =>
  isFreeSportsKey(service.sources.sports?.key ?? '')
    ? askSportsDb(service, 'livescore', { s: 'Soccer' })
    : ask(service, (url) => `${url}/v2/json/livescore/all`);

/** Whether the key works. */
export async function tryKey(service: Service): Promise<boolean> {
  try {
    await askSportsDb(service, 'all_sports', {});
    return true;
  } catch (error) {
    if (isRefusal(error)) return false;
    throw error;
  }
}

/** The key isn't good any more. */
export const isRefusal = (error: unknown) =>
  error instanceof Failure && error.code === 'integration_unavailable';

export const numberOf = (text: string | undefined): number | null =>
  text !== undefined && Number.isFinite(Number(text)) ? Number(text) : null;

/** Its pictures come in several sizes, but for those of the site itself. */
export const sized = (picture: string | undefined, size: 'small' | 'tiny'): string | null =>
  picture ? (picture.includes('/images/sports/') ? picture : `${picture}/${size}`) : null;

async function ask(
  { sources: { sports } }: Service,
  addressOf: (url: string, key: string) => string,
  turn?: Turn,
): Promise<Row[] | undefined> {
  if (!sports) throw notFound();
  const { url, key } = sports;
  const answer = await sports.ask(addressOf(url, key), { headers: { 'X-API-KEY': key }, ...turn });
  const { status, body } = answer;
  if (status === 400 || status === 401 || status === 403) throw sports.refused();
  if (status !== 200) throw sports.trouble(answer);
  if (body === undefined) return undefined;
  const rows: unknown = Object.values(body ?? {}).find(Array.isArray) ?? [];
  return (rows as unknown[]).map(rowOf);
}

/** Names are written with underscores. */
const query = (question: Question) =>
  new URLSearchParams(
    Object.entries(question).map(([name, value]) => [name, value.trim().replace(/\s+/g, '_')]),
  );

function rowOf(raw: unknown): Row {
  const texts = Object.entries(raw ?? {}).flatMap(([name, value]) => {
    const text = typeof value === 'string' || typeof value === 'number' ? `${value}`.trim() : '';
    return text ? [[name, text]] : [];
  });
  return Object.fromEntries(texts);
}
