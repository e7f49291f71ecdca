import { execFileSync } from 'node:child_process';
import { mkdirSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

/** Makes the small streams that tests play, once: run it with ffmpeg installed and commit what it writes. */
const OUT = fileURLToPath(new URL('../e2e/streams', import.meta.url));
const SECONDS = 3;

const tone = (hz: number) => ['-f', 'lavfi', '-i', `sine=frequency=${hz}:sample_rate=48000`];

function ffmpeg(...args: string[]) {
  execFileSync('ffmpeg', ['-v', 'error', '-y', ...args], { stdio: 'inherit' });
}

mkdirSync(OUT, { recursive: true });

/** As broadcasters send it: no picture starts anew but the first, pixels aren't square, each language has its tone. */
ffmpeg(
  ...['-f', 'lavfi', '-i', 'testsrc=size=720x576:rate=25', ...tone(400), ...tone(800)],
  ...['-map', '0', '-map', '1', '-map', '2', '-t', `${SECONDS}`],
  ...['-vf', 'setsar=64/45', '-c:v', 'libx264', '-preset', 'veryslow', '-crf', '40', '-pix_fmt', 'yuv420p'],
  ...['-x264-params', 'open-gop=1:keyint=20:scenecut=0:bframes=3:b-pyramid=normal:ref=4'],
  ...['-c:a:0', 'ac3', '-ac:a:0', '6', '-b:a:0', '192k', '-c:a:1', 'eac3', '-ac:a:1', '2', '-b:a:1', '96k'],
  ...['-metadata:s:a:0', 'language=deu', '-metadata:s:a:1', 'language=eng'],
  ...['-f', 'mpegts', '-muxdelay', '0.3', '-pat_period', '0.2', `${OUT}/channel.mpegts`],
);
