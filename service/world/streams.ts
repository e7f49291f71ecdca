/*
 * Serves a provider's live, replay and film addresses from a handful of local clips. The account
 * routes check the credentials first and then answer with a playlist, a looping transport stream,
 * a redirect or a file. The playlists are computed per request and point to /provider/media, so
 * these routes have to be mounted under /provider for a player to find its way back to the media
 * route. There sendFile delivers the segments, with byte ranges if asked.
 */
import { createReadStream, readFileSync, statSync } from 'node:fs';
import { extname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { Failure } from '../failure';
import type { Service } from '../service';
import { loopTransportStream } from './transportStream';

const MEDIA = fileURLToPath(new URL('./media', import.meta.url));
const CLIPS = 8;
const CLIP_SEC = 12;
const SEGMENT_SEC = 4;
/**
 * Three segments per clip, stored as 0.m4s to 2.m4s. The clip length must stay a multiple of the
 * segment length, since this number is used as a modulus.
 */
const SEGMENTS = CLIP_SEC / SEGMENT_SEC;
const WINDOW = 5;

/**
 * Also the list of what may be sent: sendFile answers 404 for an extension that is missing here,
 * such as the .m2ts of the live clips.
 */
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

/** The addresses of the provider's streams. Each channel shows one of a few clips with its number in it. */
export function streamRoutes(
  app: FastifyInstance,
  service: Service,
  checkAccount: (username: unknown, password: unknown) => void,
) {
  // parseInt stops at the extension, so '17.ts' counts as 17 and gives (16 % 8) + 1 = clip 1.
  const clipOf = (channel: string) => `${((Number.parseInt(channel, 10) - 1) % CLIPS) + 1}`;

  const live = (channel: string, request: FastifyRequest, reply: FastifyReply) => {
    const clip = clipOf(channel);
    if (!channel.endsWith('.ts'))
      return reply.type(TYPES['.m3u8']!).send(livePlaylist(service.now(), `/provider/media/live/${clip}`));
    const stream = loopTransportStream(readFileSync(join(MEDIA, 'live', clip, 'clip.m2ts')), CLIP_SEC);
    request.raw.on('close', () => stream.destroy());
    return reply.type(TYPES['.ts']!).send(stream);
  };

  app.get<Stream>('/live/:username/:password/*', (request, reply) => {
    checkAccount(request.params.username, request.params.password);
    return live(request.params['*'], request, reply);
  });

  app.get<Stream>('/timeshift/:username/:password/*', (request, reply) => {
    checkAccount(request.params.username, request.params.password);
    // The path holds minutes, start and channel. The start is skipped, because the replay shows
    // the same looping clip whatever the time.
    const [minutes, , channel = ''] = request.params['*'].split('/');
    return reply
      .type(TYPES['.m3u8']!)
      .send(replayPlaylist(Number(minutes), `/provider/media/live/${clipOf(channel)}`));
  });

  app.get<Stream>('/streaming/timeshift.php', ({ query }, reply) => {
    checkAccount(query.username, query.password);
    return reply
      .type(TYPES['.m3u8']!)
      .send(replayPlaylist(Number(query.duration), `/provider/media/live/${clipOf(query.stream ?? '1')}`));
  });

  for (const kind of ['movie', 'series']) {
    app.get<Stream>(`/${kind}/:username/:password/*`, (request, reply) => {
      checkAccount(request.params.username, request.params.password);
      // Every tenth film comes in two languages, with texts and in several sizes.
      const isMultilingual = Number.parseInt(request.params['*'], 10) % 10 === 0;
      return isMultilingual
        ? reply.redirect('/provider/media/languages/master.m3u8')
        : sendFile(request, reply, 'film.mp4');
    });
  }

  app.get<Stream>('/media/*', (request, reply) => sendFile(request, reply, request.params['*']));
}

/** The end moves with the clock; where the clip begins again, the player is told. */
function livePlaylist(now: number, folder: string): string {
  // The window ends just before the segment now running, so it lists finished ones. At 100 seconds
  // the running segment is 25 and the list holds 20 to 24.
  const first = Math.floor(now / 1000 / SEGMENT_SEC) - WINDOW;
  const lines = [
    '#EXTM3U',
    '#EXT-X-VERSION:7',
    `#EXT-X-TARGETDURATION:${SEGMENT_SEC}`,
    `#EXT-X-MEDIA-SEQUENCE:${first}`,
    `#EXT-X-DISCONTINUITY-SEQUENCE:${Math.floor((first - 1) / SEGMENTS) + 1}`,
  ];
  for (let i = first; i < first + WINDOW; i++)
    lines.push(...segment(i, folder, i % SEGMENTS === 0 && i > first));
  return `${lines.join('\n')}\n`;
}

function replayPlaylist(minutes: number, folder: string): string {
  // A missing, unreadable or zero length counts as one minute, which makes 15 segments; 90 minutes
  // make 1350.
  const count = Math.max(1, Math.ceil(((minutes || 1) * 60) / SEGMENT_SEC));
  const lines = [
    '#EXTM3U',
    '#EXT-X-VERSION:7',
    `#EXT-X-TARGETDURATION:${SEGMENT_SEC}`,
    '#EXT-X-PLAYLIST-TYPE:VOD',
  ];
  for (let i = 0; i < count; i++) lines.push(...segment(i, folder, i % SEGMENTS === 0 && i > 0));
  return `${lines.join('\n')}\n#EXT-X-ENDLIST\n`;
}

/**
 * The index grows without end while the file repeats: segment 7 plays 1.m4s. A new loop jumps back
 * to the clip's first timestamps, which a player accepts after a discontinuity tag.
 */
const segment = (i: number, folder: string, isNewLoop: boolean) => [
  ...(isNewLoop ? ['#EXT-X-DISCONTINUITY'] : []),
  `#EXT-X-MAP:URI="${folder}/init.mp4"`,
  `#EXTINF:${SEGMENT_SEC}.0,`,
  `${folder}/${i % SEGMENTS}.m4s`,
];

/** With ranges, without which a browser can't seek. */
function sendFile({ headers }: FastifyRequest, reply: FastifyReply, name: string) {
  const file = join(MEDIA, name);
  const type = TYPES[extname(file)];
  // Size 0 stands for every refusal here, so an unknown extension, an absent file and an empty one
  // end in the same 404.
  const size = file.startsWith(MEDIA) && type ? (statSync(file, { throwIfNoEntry: false })?.size ?? 0) : 0;
  if (!size) throw new Failure(404, 'not_found', 'errors.not_found');
  // Several ranges or a malformed header don't match, both parts stay empty, and the whole file is
  // sent.
  const [, from = '', to = ''] = /^bytes=(\d*)-(\d*)$/.exec(headers.range ?? '') ?? [];
  reply.type(type!).header('Accept-Ranges', 'bytes');
  if (!from && !to) return reply.header('Content-Length', size).send(createReadStream(file));
  // Without a first number the range counts from the end: 'bytes=-500' of 2000 bytes is 1500 to
  // 1999. An end past the file is cut, so 'bytes=1900-5000' sends 1900 to 1999. Both ends are
  // inclusive, hence the + 1 in the length.
  const start = from ? Number(from) : size - Number(to);
  const end = from && to ? Math.min(Number(to), size - 1) : size - 1;
  if (start > end || start < 0) return reply.code(416).header('Content-Range', `bytes */${size}`).send();
  return reply
    .code(206)
    .header('Content-Range', `bytes ${start}-${end}/${size}`)
    .header('Content-Length', end - start + 1)
    .send(createReadStream(file, { start, end }));
}
