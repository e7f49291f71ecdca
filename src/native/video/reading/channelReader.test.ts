import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import type { Packet } from '../packets';
import { openChannel } from './channelReader';

const channel = new Uint8Array(readFileSync('e2e/streams/channel.mpegts'));
const PACKET = 188;
const [PICTURE, GERMAN, ENGLISH] = [256, 257, 258];

const packetsOf = (stream: Uint8Array) =>
  Array.from({ length: stream.length / PACKET }, (_, i) => stream.subarray(i * PACKET, (i + 1) * PACKET));
const pidOf = (packet: Uint8Array) => ((packet[1]! & 31) << 8) | packet[2]!;

/** In pieces that end anywhere, as a line brings them. */
async function* send(packets: readonly Uint8Array[]) {
  const whole = Uint8Array.from(packets.flatMap((packet) => [...packet]));
  for (let at = 0; at < whole.length; at += 10_007) yield whole.subarray(at, at + 10_007);
}

async function read(packets: readonly Uint8Array[]) {
  const reader = await openChannel(send(packets));
  const found: Record<number, Packet[]> = {};
  for (const track of reader.tracks) {
    found[track.id] = [];
    for await (const packet of reader.packets(track, 0)) found[track.id]!.push(packet);
  }
  return { ...reader, found };
}

const whole = packetsOf(channel);

test('a channel has its picture and each language, whole and in time', async () => {
  const { tracks, found } = await read(whole);
  expect(tracks.map(({ codec, language }) => [codec, language])).toEqual([
    ['avc1.64001e', null],
    ['ac3', 'deu'],
    ['eac3', 'eng'],
  ]);
  expect(found[PICTURE]![0]!.format).toMatchObject({ width: 720, height: 576, pixel: [64, 45] });
  const times = found[PICTURE]!.map(({ timeSec }) => Math.round(timeSec * 1000)).sort((a, b) => a - b);
  expect(times).toHaveLength(74); // the last one sent might go on
  expect(new Set(times.slice(1, 70).map((time, i) => time - times[i]!))).toEqual(new Set([40]));
  expect(found[GERMAN]!.length).toBeGreaterThan(90);
});

test('sound that is only named keeps nobody waiting', async () => {
  const { tracks } = await read(whole.filter((packet) => pidOf(packet) !== ENGLISH));
  expect(tracks.map(({ id }) => id)).toEqual([PICTURE, GERMAN]);
});

test('after a loss the sound goes on, and pictures from where one can begin', async () => {
  const lost = whole.findIndex((packet, i) => i > whole.length / 3 && pidOf(packet) === PICTURE);
  const { found } = await read(whole.filter((_, i) => i !== lost));
  const gaps = found[PICTURE]!.filter(({ isAfterGap }) => isAfterGap);
  expect(gaps).toHaveLength(2);
  expect(gaps.every(({ isKey }) => isKey)).toBe(true);
  expect(found[GERMAN]!.length).toBeGreaterThan(90);
});

test('a loss of sound costs the frame that it lies in', async () => {
  const sounds = whole.filter((packet) => pidOf(packet) === GERMAN);
  const isStart = (packet: Uint8Array) => (packet[1]! & 0x40) !== 0;
  const last = sounds.findIndex((_, i) => i > sounds.length / 2 && isStart(sounds[i + 1]!)); // of several frames
  const [{ found }, { found: without }] = await Promise.all([
    read(whole),
    read(whole.filter((packet) => packet !== sounds[last])),
  ]);
  expect(without[GERMAN]).toHaveLength(found[GERMAN]!.length - 1);
});

test('a scrambled picture is told, and the sound stays', async () => {
  const scrambled = [...whole, ...whole, ...whole].map((packet) => {
    const copy = packet.slice();
    if (pidOf(packet) === PICTURE) copy[3]! |= 0x80;
    return copy;
  });
  const { tracks, unshown } = await read(scrambled);
  expect(unshown).toBe('scrambled');
  expect(tracks.map(({ id }) => id)).toEqual([GERMAN, ENGLISH]);
});
