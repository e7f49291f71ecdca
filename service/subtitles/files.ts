/*
 * Fetches subtitle files, keeps them on disk and hands them out by tickets that work for an hour.
 * `download` makes sure that the file is there, then gives out an address with a new ticket;
 * `fileOfTicket` later turns that ticket into text, with the cues moved. Tickets and the site's
 * addresses live in memory and are gone after a restart, while the files stay until `clearFiles`.
 */
import { existsSync, mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { z } from 'zod';
import type { SubtitleDownloadDto, SubtitleDownloadReq } from '../../src/api/contracts/integrations';
import { Failure, notFound } from '../failure';
import { newId } from '../ids';
import { readAll } from '../library/bytes';
import { fetchOutside } from '../library/outside';
import { oneAtATime } from '../oneAtATime';
import type { Owner, Service } from '../service';
import { accountOf, askAs, noteRemaining } from './account';
import { openSubtitlesOf } from './askOpenSubtitles';
import { moveCues } from './moveCues';

const MAX_BYTES = 5_000_000;
const PATIENCE_MS = 15_000;
/** How long an address given to a player works. */
const TICKET_MS = 3_600_000;
/** How long the site keeps the file at the address that it gave for it. */
const LINK_MS = 3 * 3_600_000;

/**
 * The offset belongs to the ticket, not to the file, so one file on disk serves every offset.
 */
type Ticket = { file: Required<SubtitleDownloadReq>; until: number };

const tickets = new Map<string, Ticket>();
const addresses = new Map<number, { url: string; until: number }>();
/**
 * By file and not by user, since all of them share the one on disk.
 */
const fetching = oneAtATime<number, void>();

/** Each download there counts, so a file is fetched once, and served from here as often as it is wanted. */
export async function download(
  service: Service,
  owner: Owner,
  file: Required<SubtitleDownloadReq>,
): Promise<SubtitleDownloadDto> {
  const { now, publicUrl } = service;
  // Called for its check alone: when the file is already here, nothing else would ask for an
  // account.
  accountOf(service, owner);
  if (!existsSync(pathOf(service, file.fileId)))
    await fetching(file.fileId, () => fetchFile(service, owner, file.fileId));
  // There is no timer for old tickets; they are cleared whenever a new one is made.
  for (const [id, { until }] of tickets) if (until < now()) tickets.delete(id);
  const ticket = newId();
  const until = now() + TICKET_MS;
  tickets.set(ticket, { file, until });
  return {
    url: `${publicUrl}/api/v1/integrations/subtitles/files/${ticket}`,
    expiresAt: new Date(until).toISOString(),
  };
}

export function fileOfTicket(service: Service, id: string): string {
  const ticket = tickets.get(id);
  const path = ticket && pathOf(service, ticket.file.fileId);
  // The time is checked again, since an old ticket stays in the map until the next download. The
  // file can be gone too, after `clearFiles`.
  if (!path || ticket.until < service.now() || !existsSync(path)) throw notFound();
  return moveCues(readFileSync(path, 'utf8'), ticket.file.offsetMs);
}

export const clearFiles = ({ dataDir }: Service) =>
  rmSync(folderOf(dataDir), { recursive: true, force: true });

const folderOf = (dataDir: string) => join(dataDir, 'subtitles');
const pathOf = ({ dataDir }: Service, fileId: number) => join(folderOf(dataDir), `${fileId}.vtt`);

async function fetchFile(service: Service, owner: Owner, fileId: number) {
  const url = await addressOf(service, owner, fileId);
  const signal = AbortSignal.any([service.closing, AbortSignal.timeout(PATIENCE_MS)]);
  // A refusal, a timeout and a file that is too large all become an empty text, so the one check
  // below covers them.
  const text = await fetchOutside(url, { signal, maxBytes: MAX_BYTES, accept: 'text/vtt,text/plain' })
    .then(async ({ response, body }) => (response.ok ? (await readAll(body)).toString('utf8') : ''))
    .catch(() => '');
  // Each cue of a WebVTT file has this arrow between its times; an error page or an empty text
  // usually has none.
  if (!text.includes('-->')) throw new Failure(502, 'subtitle_file', 'errors.subtitle_file');
  const path = pathOf(service, fileId);
  mkdirSync(folderOf(service.dataDir), { recursive: true, mode: 0o700 });
  // Written beside its final place under another name, so a write that breaks off leaves nothing
  // that `existsSync` would take for the file.
  writeFileSync(`${path}.tmp`, text, { mode: 0o600 });
  renameSync(`${path}.tmp`, path); // whole, or not there
}

/** This is what counts. When the file then fails to come, it can be had from there without another. */
async function addressOf(service: Service, owner: Owner, fileId: number): Promise<string> {
  const { now } = service;
  const known = addresses.get(fileId);
  if (known && known.until > now()) return known.url;
  const body = { file_id: fileId, sub_format: 'webvtt' };
  const answer = await askAs(service, owner, '/download', { method: 'POST', body });
  const { data } = Download.safeParse(answer.body);
  // Noted before the status is looked at, because an answer that refuses the download can carry
  // the number as well.
  if (data?.remaining !== undefined) noteRemaining(service, owner, data.remaining);
  if (answer.status === 406) throw new Failure(429, 'subtitle_quota', 'errors.subtitle_quota');
  if (answer.status !== 200 || !data?.link) throw openSubtitlesOf(service).trouble(answer);
  // Kept before the file is fetched, so that another try within three hours uses this address and
  // no further download.
  addresses.set(fileId, { url: data.link, until: now() + LINK_MS });
  return data.link;
}

/**
 * A bad `remaining` is only left out, but a bad `link` makes the whole answer unreadable.
 */
const Download = z.object({
  link: z.url({ protocol: /^https?$/ }).optional(),
  remaining: z.int().min(0).optional().catch(undefined),
});
