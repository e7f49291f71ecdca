/*
 * Runs the channel reader over a recorded transport stream and over damaged or rearranged copies
 * of it. The recording is cut into packets, a test changes some of them, and they are joined again
 * and sent in uneven pieces. What the reader then gives for each track is mostly compared with
 * what it gives for the untouched recording. The tests share that recording, so they copy a packet
 * before they change it.
 */
import { readFileSync } from 'node:fs';
import { expect, onTestFinished, test, vi } from 'vitest';
import type { Packet } from '../packets';
import { openChannel } from './channelReader';

const channel = new Uint8Array(readFileSync('e2e/streams/channel.mpegts'));
const PACKET = 188;
/**
 * Packet ids as the stream carries them. The reader uses them as track ids too, so they also find
 * the packets in what was read.
 */
const [TABLE, PICTURE, GERMAN, ENGLISH] = [4096, 256, 257, 258];

const packetsOf = (stream: Uint8Array) =>
  Array.from({ length: stream.length / PACKET }, (_, i) => stream.subarray(i * PACKET, (i + 1) * PACKET));
/**
 * The id has 13 bits, and the upper three of the first byte are flags: 0x41, 0x01 is 257, the
 * German sound.
 */
const pidOf = (packet: Uint8Array) => ((packet[1]! & 31) << 8) | packet[2]!;

/** In pieces that end anywhere, as a line brings them. */
async function* send(packets: readonly Uint8Array[]) {
  const whole = Uint8Array.from(packets.flatMap((packet) => [...packet]));
  // 10,007 is no multiple of 188, so pieces break off inside packets, each time at another place.
  for (let at = 0; at < whole.length; at += 10_007) yield whole.subarray(at, at + 10_007);
}

/** Over one connection after the other. */
async function read(...connections: readonly (readonly Uint8Array[])[]) {
  const [first, ...others] = connections.map(send);
  // Each reopening takes the next connection. Null, when none is left, ends the stream for the
  // reader.
  const reader = await openChannel(first!, { reopen: async () => others.shift() ?? null });
  const found: Record<number, Packet[]> = {};
  // One track after the other: the first loop reads to the end, and the others get what the reader
  // has kept. That works only for a recording shorter than the 40 s that it keeps.
  for (const track of reader.tracks) {
    found[track.id] = [];
    for await (const packet of reader.packets(track, 0)) found[track.id]!.push(packet);
  }
  return { ...reader, found };
}

/** Quick to compare. */
const textOf = (packets: readonly Packet[]) =>
  packets.map(({ timeSec, data }) => `${timeSec} ${Buffer.from(data).toString('base64')}`);
const textsOf = (found: Record<number, Packet[]>) => Object.values(found).map(textOf);

const whole = packetsOf(channel);

test('a channel has its picture and each language, whole and in time', async () => {
  const { tracks, found } = await read(whole);
  expect(tracks.map(({ codec, language }) => [codec, language])).toEqual([
    ['avc1.64001e', null],
    ['ac3', 'deu'],
    ['eac3', 'eng'],
  ]);
  expect(found[PICTURE]![0]!.format).toMatchObject({ width: 720, height: 576, pixel: [64, 45] });
  // Pictures come in the order of decoding, so their times have to be sorted before the steps
  // between them can be measured.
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
  // One is the very first packet, which the reader marks whenever somebody begins to read; the
  // other is where the picture goes on after the loss.
  expect(gaps).toHaveLength(2);
  expect(gaps.every(({ isKey }) => isKey)).toBe(true);
  expect(found[GERMAN]!.length).toBeGreaterThan(90);
});

test('a loss of sound costs the frame that it lies in', async () => {
  const sounds = whole.filter((packet) => pidOf(packet) === GERMAN);
  // This bit marks a packet in which a new parcel begins.
  const isStart = (packet: Uint8Array) => (packet[1]! & 0x40) !== 0;
  // Finds the packet just before such a start, which is the end of a parcel.
  const last = sounds.findIndex((_, i) => i > sounds.length / 2 && isStart(sounds[i + 1]!)); // of several frames
  const [{ found }, { found: without }] = await Promise.all([
    read(whole),
    read(whole.filter((packet) => packet !== sounds[last])),
  ]);
  expect(without[GERMAN]).toHaveLength(found[GERMAN]!.length - 1);
});

test('a language goes on where a new table sends it, and a broken table changes nothing', async () => {
  const elsewhere = 300;
  // The language moves at the first of the last eight tables. Everything before it stays as it
  // was.
  const tables = whole.filter((packet) => pidOf(packet) === TABLE).slice(-8);
  const moved = whole.map((packet, i) => {
    const copy = packet.slice();
    if (i < whole.indexOf(tables[0]!)) return copy;
    // Keeps the three flag bits and writes the new id into the other 13: 300 becomes 1 and 44.
    if (pidOf(packet) === GERMAN) copy.set([(copy[1]! & 0xe0) | (elsewhere >> 8), elsewhere & 255], 1);
    if (pidOf(packet) !== TABLE) return copy;
    // One further, past the byte for the kind of sound, to where the table has the id.
    const named = Buffer.from(copy).indexOf('81e101', 'hex') + 1;
    copy.set([0xe0 | (elsewhere >> 8), elsewhere & 255], named);
    // The checksum covers the id changed above, so the table needs a new one to count as whole.
    const checksum = Buffer.from(copy).indexOf('d7ce2328', 'hex');
    copy.set([0x4d, 0xb5, 0x76, 0x15], checksum);
    return copy;
  });
  const broken = tables[0]!.map((byte) => (byte === 0x81 ? 0x02 : byte)); // a sound that is none
  const { found } = await read([...moved.slice(0, 400), broken, ...moved.slice(400)]);
  const { found: before } = await read(whole);
  expect(found[GERMAN]!.length).toBe(before[GERMAN]!.length);
});

test('a connection that ends is followed by the next one without a seam', async () => {
  // The first connection ends at 60% and the next begins at 40%, so a fifth of the recording comes
  // twice and must be given out once.
  const [from, to] = [0.4, 0.6].map((part) => Math.round(whole.length * part));
  const [{ found }, { found: before }] = await Promise.all([
    read(whole.slice(0, to), whole.slice(from)),
    read(whole),
  ]);
  expect(textsOf(found)).toEqual(textsOf(before));
});

test('while the next connection sends again what was last, as slowly as it plays, the viewer sees it again', async () => {
  // Only this clock is faked, so that promises and the reader's own waiting go on as usual.
  vi.useFakeTimers({ toFake: ['performance'] });
  onTestFinished(() => void vi.useRealTimers());
  async function* sendSlowly(packets: readonly Uint8Array[]) {
    for await (const piece of send(packets)) {
      // Shares 3000 ms out by bytes, so the whole recording would take as long to arrive as it
      // takes to play.
      vi.advanceTimersByTime((3000 * piece.length) / channel.length);
      yield piece;
    }
  }
  const [from, to] = [0.3, 0.7].map((part) => Math.round(whole.length * part));
  const later = [sendSlowly(whole.slice(from))];
  const reopen = async () => later.pop() ?? null;
  const reader = await openChannel(send(whole.slice(0, to)), { reopen });
  for (const track of reader.tracks) {
    const times: number[] = [];
    for await (const { timeSec } of reader.packets(track, 0)) times.push(timeSec);
    times.sort((a, b) => a - b);
    expect(Math.max(...times.slice(1).map((time, i) => time - times[i]!))).toBeLessThan(0.1);
    // Times can only get beyond the recording's own length if something was shown again and the
    // rest moved back behind it.
    expect(times.at(-1)).toBeGreaterThan(3.2); // of 3 s
  }
});

test('a picture that begins in the middle of a parcel is whole', async () => {
  const shifted = shiftPictures(whole, 5);
  const [{ found }, { found: before }] = await Promise.all([read(shifted), read(whole)]);
  // The last picture never gets its final bytes, as no parcel follows it, so only as many are
  // compared as came out.
  const last = found[PICTURE]!.length;
  expect(last).toBeGreaterThan(70);
  expect(textOf(found[PICTURE]!)).toEqual(textOf(before[PICTURE]!.slice(0, last)));
});

/** The last bytes of each picture come at the start of the next one's parcel. */
function shiftPictures(packets: readonly Uint8Array[], by: number): Uint8Array[] {
  const isStart = (packet: Uint8Array) => (packet[1]! & 0x40) !== 0;
  // If the flag is set, a field of its own stands before the payload, with its length in the fifth
  // byte.
  const payloadOf = (packet: Uint8Array) => packet.subarray(packet[3]! & 0x20 ? 5 + packet[4]! : 4);
  const pictures = packets.filter((packet) => pidOf(packet) === PICTURE);
  const parcels = pictures.flatMap((packet, i) => {
    if (!isStart(packet)) return [];
    const next = pictures.findIndex((other, at) => at > i && isStart(other));
    return [Buffer.concat(pictures.slice(i, next < 0 ? undefined : next).map(payloadOf))];
  });
  let counter = 0;
  let sent = 0;
  // A whole new parcel takes the place of its first packet, and its other packets go. Sound and
  // tables keep their places around it.
  return packets.flatMap((packet) => {
    if (pidOf(packet) !== PICTURE) return [packet];
    if (!isStart(packet)) return [];
    const parcel = parcels[sent]!;
    // The parcel's head is nine bytes and as many more as the ninth one says. The late bytes go
    // behind it, so that the head with its times stays in front.
    const from = 9 + parcel[8]!;
    const late = parcels[sent - 1]?.subarray(-by) ?? Buffer.alloc(0);
    const bytes = Buffer.concat([parcel.subarray(0, from), late, parcel.subarray(from, -by)]);
    sent += 1;
    // Of 188 bytes, four are the head and two the smallest filling field, which leaves 182. A
    // shorter last part gets a longer field: 100 bytes need one of length 83, and begin at 88.
    return Array.from({ length: Math.ceil(bytes.length / 182) }, (_, i) => {
      const part = bytes.subarray(i * 182, (i + 1) * 182);
      const filled = new Uint8Array(PACKET).fill(255);
      // Counts on from 15 to 0 and from one parcel to the next, since a jump would look like a
      // lost packet.
      counter = (counter + 1) & 15;
      filled.set([0x47, (i === 0 ? 0x40 : 0) | (PICTURE >> 8), PICTURE & 255, 0x30 | counter]);
      filled.set([PACKET - 5 - part.length, 0], 4);
      filled.set(part, PACKET - part.length);
      return filled;
    });
  });
}

test('a sound that nobody can decode is named if no other one has its language', async () => {
  const named = whole.map((packet) => {
    const at = Buffer.from(packet).indexOf('87e102', 'hex'); // English
    return pidOf(packet) === TABLE ? packet.with(at, 0x82) : packet;
  });
  const { unheard } = await read(named);
  expect(unheard).toEqual({ reason: 'DTS', language: 'eng' });
});

test('packets may have their time before them, as on a disc', async () => {
  // Makes packets of 192 bytes, and the reader has to find their real starts by itself.
  const long = whole.map((packet) => Uint8Array.from([1, 2, 3, 4, ...packet]));
  const [{ found }, { found: before }] = await Promise.all([read(long), read(whole)]);
  expect(textsOf(found)).toEqual(textsOf(before));
});

test('a scrambled picture is told, and the sound stays', async () => {
  // By default a stream is called scrambled only after more than 300 such packets, hence the
  // recording three times over.
  const scrambled = [...whole, ...whole, ...whole].map((packet) => {
    const copy = packet.slice();
    if (pidOf(packet) === PICTURE) copy[3]! |= 0x80;
    return copy;
  });
  const { tracks, unshown } = await read(scrambled);
  expect(unshown).toBe('scrambled');
  expect(tracks.map(({ id }) => id)).toEqual([GERMAN, ENGLISH]);
});

test('a channel that never sends a whole picture is heard, and says why it isn’t seen', async () => {
  const changes = whole.map((packet) => {
    const starts = ['0000016588', '0000014188'].map((start) => Buffer.from(packet).indexOf(start, 'hex'));
    // A pattern that isn't there gives -1, so the larger number is the place of the one that is,
    // if either is.
    const at = Math.max(...starts);
    const copy = packet.slice();
    if (at >= 0) copy.set([0x41, 0x9b], at + 3); // the first slice of a picture that copies from others
    return copy;
  });
  let passedSec = 0;
  async function* goOn() {
    // Would go on for a minute, but a piece is sent only when the reader asks, so the seconds
    // counted here show when it gave up.
    for (; passedSec < 60; passedSec += 3) yield* send(changes);
  }
  // Reopening brings nothing, yet has to be there: the reader gives up on a picture after 12 s
  // only if it was given a way to reopen.
  const { tracks, unshown } = await openChannel(goOn(), { reopen: async () => null });
  expect(unshown).toBe('neverWhole');
  expect(passedSec).toBeLessThan(15);
  expect(tracks.map(({ id }) => id)).toEqual([GERMAN, ENGLISH]);
});
