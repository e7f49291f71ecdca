import { execFileSync } from 'node:child_process';
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';

/** Makes the small streams that tests play, once: run it with ffmpeg installed and commit what it writes. */
const OUT = fileURLToPath(new URL('../e2e/streams', import.meta.url));
const CHANNEL_SEC = 3;
const FILM_SEC = 60;

const tone = (hz: number) => ['-f', 'lavfi', '-i', `sine=frequency=${hz}:sample_rate=48000`];

function ffmpeg(...args: string[]) {
  execFileSync('ffmpeg', ['-v', 'error', '-y', ...args], { stdio: 'inherit' });
}

mkdirSync(OUT, { recursive: true });

/** As broadcasters send it: no picture starts anew but the first, pixels aren't square, each language has its tone. */
ffmpeg(
  ...['-f', 'lavfi', '-i', 'testsrc=size=720x576:rate=25', ...tone(400), ...tone(800)],
  ...['-map', '0', '-map', '1', '-map', '2', '-t', `${CHANNEL_SEC}`],
  ...['-vf', 'setsar=64/45', '-c:v', 'libx264', '-preset', 'veryslow', '-crf', '40', '-pix_fmt', 'yuv420p'],
  ...['-x264-params', 'open-gop=1:keyint=20:scenecut=0:bframes=3:b-pyramid=normal:ref=4'],
  ...['-c:a:0', 'ac3', '-ac:a:0', '6', '-b:a:0', '192k', '-c:a:1', 'eac3', '-ac:a:1', '2', '-b:a:1', '96k'],
  ...['-metadata:s:a:0', 'language=deu', '-metadata:s:a:1', 'language=eng'],
  ...['-f', 'mpegts', '-muxdelay', '0.3', '-pat_period', '0.2', `${OUT}/channel.mpegts`],
);

/** A film with a sound of either kind and texts in two languages. */
const work = mkdtempSync(join(tmpdir(), 'streams-'));
const texts = { deu: 'Die Flut kommt.', eng: 'The tide is turning.' };
const lines = Object.entries(texts).map(([language, text]) => {
  const file = join(work, `${language}.srt`);
  const at = (sec: number) => `00:00:${`${sec}`.padStart(2, '0')},000`;
  const cues = Array.from(
    { length: FILM_SEC / 10 },
    (_, i) => `${i + 1}\n${at(i * 10)} --> ${at(i * 10 + 8)}\n<i>${text}</i>\n${i}\n`,
  );
  writeFileSync(file, cues.join('\n'));
  return file;
});
ffmpeg(
  ...['-f', 'lavfi', '-i', 'testsrc=size=320x180:rate=5', ...tone(400), ...tone(800)],
  ...lines.flatMap((file) => ['-i', file]),
  ...[0, 1, 2, 3, 4].flatMap((input) => ['-map', `${input}`]),
  ...['-t', `${FILM_SEC}`, '-c:v', 'libx264', '-preset', 'veryslow', '-crf', '45', '-g', '25'],
  ...['-pix_fmt', 'yuv420p', '-c:a:0', 'eac3', '-b:a:0', '32k', '-c:a:1', 'aac', '-b:a:1', '16k', '-ac', '1'],
  ...['-metadata:s:a:0', 'language=deu', '-metadata:s:a:1', 'language=eng', '-c:s', 'srt'],
  ...['-metadata:s:s:0', 'language=deu', '-metadata:s:s:1', 'language=eng', '-disposition:s', '0'],
  `${OUT}/film.mkv`,
);
ffmpeg(
  ...['-i', `${OUT}/film.mkv`, '-map', '0:v', '-map', '0:s', '-t', '20', '-c', 'copy', '-c:s', 'mov_text'],
  ...['-movflags', '+faststart', `${OUT}/texts.mp4`],
);
/** In pieces, so that it says nowhere how long it is. */
ffmpeg(
  ...['-i', `${OUT}/film.mkv`, '-map', '0:v', '-t', '20', '-c', 'copy'],
  ...['-movflags', 'frag_keyframe+empty_moov', `${OUT}/pieces.mp4`],
);
rmSync(work, { recursive: true });

/** Sound whose frames hold nothing but noise, which browsers refuse. */
ffmpeg(
  ...['-f', 'lavfi', '-i', 'testsrc=size=320x180:rate=25', ...tone(400), '-t', '1', '-c:v', 'libx264'],
  ...['-preset', 'veryslow', '-crf', '45', '-pix_fmt', 'yuv420p', '-c:a', 'aac', '-ac', '1', '-b:a', '32k'],
  ...['-bsf:a', 'noise=amount=1', '-f', 'mpegts', `${OUT}/refused.mpegts`],
);
