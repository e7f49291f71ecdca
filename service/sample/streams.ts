/*
 * Answers a player's requests for live channels, replays, films and media files. The live,
 * timeshift and film routes first pass the caller's name and password to checkAccount. Live
 * playlists and replays both go through playlist, whose lines point to the segment route; that
 * route and the endless live stream take a clip from clipOf and have it captioned with channel and
 * time. Films and other files are sent by sendFile, which works from the file's size and the Range
 * header.
 */
import { createReadStream, readFileSync, statSync } from 'node:fs';
import { extname, join, resolve } from 'node:path';
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { notFound } from '../failure';
import type { Service } from '../service';
import { type Clip, captioned, readClip } from './captions';
import { loopTransportStream } from './transportStream';

const MEDIA = resolve('service/sample/media');
const CLIPS = 4;
const CLIP_SEC = 8;
const SEGMENT_SEC = 4;
/**
 * Two segments make up a clip, so the files 0.m4s and 1.m4s cover its 8 seconds.
 */
const SEGMENTS = CLIP_SEC / SEGMENT_SEC;
const WINDOW = 5;

const TYPES: Record<string, string> = {
  '.m3u8': 'application/vnd.apple.mpegurl',
  '.mp4': 'video/mp4',
  '.m4s': 'video/iso.segment',
  '.ts': 'video/mp2t',
  '.vtt': 'text/vtt',
};

type Stream = {
  Params: { username: string; password: string; '*': string };
  Querystring: Record<string, string>;
};

type Provider = {
  checkAccount: (username: unknown, password: unknown) => void;
  nameOf: (channel: number) => string;
  /** How far the company's clock is ahead of UTC. */
  zoneMinutes: number;
};

/** The addresses of the provider's streams. A few clips serve all channels, each with its own name and time. */
export function streamRoutes(
  app: FastifyInstance,
  service: Service,
  { checkAccount, nameOf, zoneMinutes }: Provider,
) {
  // Clips stay here once read, keyed by path. Since folderOf yields four folders and three file
  // names are asked for, the map holds at most twelve entries.
  const clips = new Map<string, Clip>();
  const clipOf = (channel: number, file: string) => {
    const name = join(MEDIA, 'live', folderOf(channel), file);
    const clip = clips.get(name) ?? readClip(readFileSync(name));
    clips.set(name, clip);
    return clip;
  };
  const caption = (channel: number) => `${channel}   ${nameOf(channel)}`;

  const replay = (reply: FastifyReply, channel: string, start: string, minutes: string) => {
    // The provider's form 2024-05-01:20-30 becomes 2024-05-01T20:30Z. That is still the provider's
    // clock, so with zoneMinutes at 120 the real start is 18:30 UTC.
    const startMs = Date.parse(`${start.replace(/:(\d\d)-(\d\d)$/, 'T$1:$2')}Z`) - zoneMinutes * 60_000;
    const count = Math.ceil((Number(minutes) * 60) / SEGMENT_SEC);
    // Written as a negated condition because NaN fails each comparison: an unreadable date or
    // length ends here too. An hour gives 900 segments.
    if (!(startMs >= 0 && count > 0 && count < 10_000)) throw notFound();
    // Rounds down to a segment boundary, so a replay may begin up to four seconds early.
    const first = Math.floor(startMs / 1000 / SEGMENT_SEC);
    return reply.type(TYPES['.m3u8']!).send(playlist(numberOf(channel), first, count, true));
  };

  app.get<Stream>('/live/:username/:password/*', (request, reply) => {
    checkAccount(request.params.username, request.params.password);
    const channel = numberOf(request.params['*']);
    if (!request.params['*'].endsWith('.ts')) {
      // The segment now running is left out. At 1000 seconds last is 250, and the playlist holds
      // 245 to 249, the last of which ends just then.
      const last = Math.floor(service.now() / 1000 / SEGMENT_SEC);
      return reply.type(TYPES['.m3u8']!).send(playlist(channel, last - WINDOW, WINDOW, false));
    }
    const startMs = service.now();
    // Each loop is captioned afresh with a time 8 seconds later, so the clock in the picture runs
    // on although the clip repeats.
    const stream = loopTransportStream(
      (loop) => captioned(clipOf(channel, 'clip.mpegts'), caption(channel), startMs + loop * CLIP_SEC * 1000),
      CLIP_SEC,
    );
    // The stream has no end of its own, so it is destroyed once the request closes.
    request.raw.on('close', () => stream.destroy());
    return reply.type(TYPES['.ts']!).send(stream);
  });

  app.get<Stream>('/timeshift/:username/:password/*', (request, reply) => {
    checkAccount(request.params.username, request.params.password);
    // The path reads minutes, start, channel, as in 60/2024-05-01:20-30/7.ts. The query route
    // below hands replay the same three values.
    const [minutes = '', start = '', channel = ''] = request.params['*'].split('/');
    return replay(reply, channel, start, minutes);
  });

  app.get<Stream>('/streaming/timeshift.php', ({ query }, reply) => {
    checkAccount(query.username, query.password);
    return replay(reply, query.stream ?? '', query.start ?? '', query.duration ?? '');
  });

  /** Segments are counted from 1970, so that a number tells what the clock in the picture shows. */
  app.get<{ Params: { channel: string; number: string } }>(
    '/segments/:channel/:number.m4s',
    async ({ params }, reply) => {
      const [channel, number] = [numberOf(params.channel), numberOf(params.number)];
      // The number alone settles both file and time: 249 is odd, so it takes 1.m4s, captioned from
      // second 996.
      const clip = clipOf(channel, `${number % SEGMENTS}.m4s`);
      const segment = await captioned(clip, caption(channel), number * SEGMENT_SEC * 1000);
      return reply.type(TYPES['.m4s']!).send(segment);
    },
  );

  for (const kind of ['movie', 'series']) {
    app.get<Stream>(`/${kind}/:username/:password/*`, (request, reply) => {
      checkAccount(request.params.username, request.params.password);
      // Every tenth film comes in two languages, with texts and in several sizes.
      const isMultilingual = Number.parseInt(request.params['*'], 10) % 10 === 0;
      // A path that doesn't start with a number gives NaN, which isn't 0, and so gets the plain
      // film.
      return isMultilingual
        ? reply.redirect('/provider/media/languages/master.m3u8')
        : sendFile(request, reply, 'film.mp4');
    });
  }

  app.get<Stream>('/media/*', (request, reply) => sendFile(request, reply, request.params['*']));
}

/**
 * Reads leading digits and ignores the rest, so 7.ts gives 7. Zero, negative numbers and NaN count
 * as not found, which lets folderOf rely on a channel of at least 1.
 */
function numberOf(text: string): number {
  const number = Number.parseInt(text, 10);
  if (!(number > 0 && number < 10 ** 10)) throw notFound();
  return number;
}

/**
 * Channels take turns: 1 to 4 use their own folder, and 5 starts again at 1.
 */
const folderOf = (channel: number) => `${((channel - 1) % CLIPS) + 1}`;

/** Where the clip begins again, the player is told. */
function playlist(channel: number, first: number, count: number, isOver: boolean): string {
  const lines = [
    '#EXTM3U',
    '#EXT-X-VERSION:7',
    `#EXT-X-TARGETDURATION:${SEGMENT_SEC}`,
    `#EXT-X-MEDIA-SEQUENCE:${first}`,
    isOver
      ? '#EXT-X-PLAYLIST-TYPE:VOD'
      : `#EXT-X-DISCONTINUITY-SEQUENCE:${Math.floor((first - 1) / SEGMENTS) + 1}`,
    `#EXT-X-MAP:URI="/provider/media/live/${folderOf(channel)}/init.mp4"`,
  ];
  for (let number = first; number < first + count; number++) {
    if (number % SEGMENTS === 0 && number > first) lines.push('#EXT-X-DISCONTINUITY');
    lines.push(`#EXTINF:${SEGMENT_SEC}.0,`, `/provider/segments/${channel}/${number}.m4s`);
  }
  // Only a replay gets the end mark; without it a player keeps reloading the live playlist for new
  // segments.
  return `${[...lines, ...(isOver ? ['#EXT-X-ENDLIST'] : [])].join('\n')}\n`;
}

/** With ranges, without which a browser can't seek. */
function sendFile({ headers }: FastifyRequest, reply: FastifyReply, name: string) {
  const file = join(MEDIA, name);
  const type = TYPES[extname(file)];
  // An unlisted extension, a missing file and an empty file all come out as size 0, and so as not
  // found.
  const size = file.startsWith(MEDIA) && type ? (statSync(file, { throwIfNoEntry: false })?.size ?? 0) : 0;
  if (!size) throw notFound();
  // A missing header, or one with several ranges, doesn't match and leaves both ends empty: the
  // whole file is sent.
  const [, from = '', to = ''] = /^bytes=(\d*)-(\d*)$/.exec(headers.range ?? '') ?? [];
  reply.type(type!).header('Accept-Ranges', 'bytes');
  if (!from && !to) return reply.header('Content-Length', size).send(createReadStream(file));
  // Without a first number the second counts from the end: for 2000 bytes, bytes=-500 starts at
  // 1500.
  const start = from ? Number(from) : size - Number(to);
  // The end is inclusive and cut to the file: bytes=1500-9000 of 2000 gives 1500 to 1999, hence
  // the + 1 in the length of 500.
  const end = from && to ? Math.min(Number(to), size - 1) : size - 1;
  if (start > end || start < 0) return reply.code(416).header('Content-Range', `bytes */${size}`).send();
  return reply
    .code(206)
    .header('Content-Range', `bytes ${start}-${end}/${size}`)
    .header('Content-Length', end - start + 1)
    .send(createReadStream(file, { start, end }));
}
