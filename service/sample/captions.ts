import sharp from 'sharp';
import { path, rect } from './art/drawing';
import { letter } from './art/lettering';

/**
 * Live clips have a bar at the top, stored as plain pixels once a second. Every channel's name and the time
 * are written there, so that a few clips do for all. `scripts/captionBar.ts` makes the bar.
 */
export type Clip = {
  bytes: Buffer;
  /** For each second, where the bar's pixels stand in the file, line by line. */
  bars: Uint32Array[];
};

const [WIDTH, HEIGHT, BLOCK] = [640, 32, 16];
const BLOCKS = (WIDTH / BLOCK) * (HEIGHT / BLOCK);
const EMPTY_BLOCK = Buffer.alloc(BLOCK * BLOCK, 0x50);

export function readClip(bytes: Buffer): Clip {
  const places = bytes[0] === SYNC ? videoPlaces(bytes) : null;
  const stream = places ? Buffer.from(places.map((place) => bytes[place]!)) : bytes;
  const starts: number[] = [];
  for (
    let at = stream.indexOf(EMPTY_BLOCK);
    at >= 0;
    at = stream.indexOf(EMPTY_BLOCK, at + EMPTY_BLOCK.length)
  )
    starts.push(at);
  const bars = Array.from({ length: starts.length / BLOCKS }, (_, second) => {
    const bar = new Uint32Array(WIDTH * HEIGHT);
    starts.slice(second * BLOCKS, (second + 1) * BLOCKS).forEach((start, block) => {
      const left = (block * BLOCK) % WIDTH;
      const top = Math.floor((block * BLOCK) / WIDTH) * BLOCK;
      for (let i = 0; i < BLOCK * BLOCK; i++) {
        const pixel = (top + Math.floor(i / BLOCK)) * WIDTH + left + (i % BLOCK);
        bar[pixel] = places ? places[start + i]! : start + i;
      }
    });
    return bar;
  });
  return { bytes, bars };
}

/** A copy that shows the channel, and for each second the time from `startMs` on. */
export async function captioned({ bytes, bars }: Clip, channel: string, startMs: number): Promise<Buffer> {
  const copy = Buffer.from(bytes);
  for (const [second, bar] of bars.entries()) {
    const pixels = await drawBar(channel, new Date(startMs + second * 1000).toISOString().slice(11, 19));
    // Video knows no byte below 16, and so the stream has none that it would have to escape.
    bar.forEach((place, pixel) => {
      copy[place] = 16 + Math.round(pixels[pixel]! * 0.85);
    });
  }
  return copy;
}

function drawBar(channel: string, time: string): Promise<Buffer> {
  const place = { y: 24, size: 22, align: 'left' as const };
  const text =
    letter('heavy', channel, { ...place, x: 16 }) + letter('heavy', `${time} UTC`, { ...place, x: 446 });
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${WIDTH}" height="${HEIGHT}">${rect(0, 0, WIDTH, HEIGHT, '#000000')}${path(text, '#ffffff')}</svg>`;
  return sharp(Buffer.from(svg)).greyscale().removeAlpha().raw().toBuffer();
}

const SYNC = 0x47;
const PACKET = 188;
const VIDEO_ID = 0x100;

/** In a transport stream, the video is spread over packets with others between them. */
function videoPlaces(bytes: Buffer): Uint32Array {
  const places: number[] = [];
  for (let packet = 0; packet + PACKET <= bytes.length; packet += PACKET) {
    if ((bytes.readUInt16BE(packet + 1) & 0x1fff) !== VIDEO_ID) continue;
    const hasAdaptation = (bytes[packet + 3]! & 0x20) !== 0;
    const from = packet + (hasAdaptation ? 5 + bytes[packet + 4]! : 4);
    for (let at = from; at < packet + PACKET; at++) places.push(at);
  }
  return Uint32Array.from(places);
}
