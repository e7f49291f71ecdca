/*
 * Draws still pictures, sets them moving with ffmpeg and writes three sets of sample media: short
 * live clips, one long film, and an HLS stream with two languages. The calls at the end fix the
 * order: the output folder is emptied, the sets are made one after another, and the temporary
 * folder goes last. The steps share that temporary folder and reuse file names in it, so they
 * can't run side by side. ffmpeg and espeak-ng run synchronously, and a failing one throws and
 * ends the run.
 */
import { execFileSync } from 'node:child_process';
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import sharp from 'sharp';
import { drawArt } from '../service/sample/art/drawArt';
import { titleIdOf } from '../service/sample/titleFacts';
import { ENCODER_SETTINGS, withPlainBar } from './captionBar';

/**
 * Makes the sample provider's moving pictures, once: run it with ffmpeg and espeak-ng installed and
 * commit what it writes.
 */
const OUT = fileURLToPath(new URL('../service/sample/media', import.meta.url));
const LIVE_PICTURES = [9, 5, 11, 23];
const CLIP_SEC = 8;
const SEGMENT_SEC = 4;
const FILM_SEC = 600.4;

const work = mkdtempSync(join(tmpdir(), 'media-'));
const font = join(
  dirname(createRequire(import.meta.url).resolve('@fontsource/archivo-black/package.json')),
  'files/archivo-black-latin-400-normal.woff',
);

/** Words between the values are arguments of their own; a value is one, whatever is in it. */
function ffmpeg(words: TemplateStringsArray, ...values: (string | number)[]) {
  // There is one piece of text more than there are values, hence the check on i. `-t ${8} -an`
  // becomes the arguments -t, 8 and -an.
  const args = words.flatMap((text, i) => [
    ...text.split(/\s+/).filter(Boolean),
    ...(i < values.length ? [`${values[i]}`] : []),
  ]);
  execFileSync('ffmpeg', ['-v', 'error', '-y', ...args], { stdio: 'inherit' });
}

const text = (content: string, x: string, y: string, size: number) =>
  `drawtext=fontfile=${font}:text='${content}':x=${x}:y=${y}:fontsize=${size}:fontcolor=white:borderw=3:bordercolor=black@0.55`;

async function picture(number: number): Promise<string> {
  const file = join(work, `${number}.png`);
  const svg = Buffer.from(drawArt('backdrop', `${titleIdOf('movie', number)}`)!);
  await sharp(svg, { density: 360 }).resize(1920, 1080).png().toFile(file);
  return file;
}

/** A slow move over a landscape. */
const glide = (seconds: number, fps: number, size: string) =>
  `zoompan=z='1.05+0.22*on/${seconds * fps}':x='(iw-iw/zoom)*on/${seconds * fps}':y='ih/2-(ih/zoom/2)':d=${Math.round(seconds * fps)}:fps=${fps}:s=${size}`;

async function liveClip(pictureNumber: number, name: number) {
  const folder = join(OUT, 'live', `${name}`);
  mkdirSync(folder, { recursive: true });
  const [bare, sound, clip] = ['video.h264', 'sound.aac', 'clip.mp4'].map((file) => join(work, file)) as [
    string,
    string,
    string,
  ];
  // At 25 frames a second, 8 seconds make a glide of 200 frames, zooming from about 1.05 to 1.27.
  // The picture fills 328 lines, and the pad puts 32 black ones above it: 360 in all.
  const filters = `${glide(CLIP_SEC, 25, '640x328')},pad=640:360:0:32:black`;
  ffmpeg`-i ${await picture(pictureNumber)} -vf ${filters} -t ${CLIP_SEC} -c:v libx264 -profile:v main -preset veryslow -crf 30 -pix_fmt yuv420p -x264-params ${ENCODER_SETTINGS} ${bare}`;
  // This works on the bare encoded stream, so it comes after the encoding and before the packing.
  // The later steps copy the video, as encoding it again would undo the change.
  writeFileSync(bare, withPlainBar(readFileSync(bare)));
  // The pitch tells the clips apart: 220 Hz for clip 1, 340 Hz for clip 4.
  const tone = `sine=frequency=${180 + 40 * name}:duration=${CLIP_SEC},volume=0.05`;
  ffmpeg`-f lavfi -i ${tone} -c:a aac -b:a 32k -ac 2 -ar 48000 ${sound}`;
  // The frame rate isn't taken from the bare stream but given here, before its -i; it must equal
  // the 25 passed to glide.
  ffmpeg`-r 25 -i ${bare} -i ${sound} -c copy ${clip}`;
  const segments = join(folder, '%d.m4s');
  const list = join(folder, 'list.m3u8');
  // Copied video can be cut only at key frames, so two segments of 4 seconds need one at second 4.
  ffmpeg`-i ${clip} -c copy -f hls -hls_time ${SEGMENT_SEC} -hls_playlist_type vod -hls_segment_type fmp4 -hls_fmp4_init_filename init.mp4 -hls_segment_filename ${segments} ${list}`;
  // Only init.mp4 and the numbered segments stay.
  rmSync(list);
  // MP4 puts a length before each H.264 unit, MPEG-TS needs start codes; the filter converts them.
  ffmpeg`-i ${clip} -c copy -bsf:v h264_mp4toannexb -f mpegts -muxdelay 0 ${join(folder, 'clip.mpegts')}`;
}

/** Ten minutes in one file, with its time in the picture. */
async function film() {
  const scenes = 12;
  // 600.4 / 12 is about 50.03 seconds, which glide rounds to 500 frames at 10 a second.
  const seconds = FILM_SEC / scenes;
  const parts = [];
  for (let i = 0; i < scenes; i++) {
    const part = join(work, `scene${i}.mp4`);
    ffmpeg`-i ${await picture(i * 5 + 1)} -vf ${glide(seconds, 10, '480x270')} -t ${seconds} -c:v libx264 -preset medium -crf 20 -pix_fmt yuv420p ${part}`;
    parts.push(`file '${part}'`);
  }
  const list = join(work, 'scenes.txt');
  writeFileSync(list, parts.join('\n'));
  const tone = `sine=frequency=110:duration=${FILM_SEC},volume=0.03`;
  // The clock is drawn on the joined film, so it runs on across the scenes. Its backslash keeps
  // the colon from ending the text option; -safe 0 admits the absolute paths in the list.
  ffmpeg`-f concat -safe 0 -i ${list} -f lavfi -i ${tone} -vf ${text('%{pts\\:hms}', '20', 'h-40', 20)} -t ${FILM_SEC} -c:v libx264 -preset veryslow -crf 36 -g 50 -pix_fmt yuv420p -c:a aac -b:a 16k -ac 1 -movflags +faststart ${join(OUT, 'film.mp4')}`;
}

const SUBTITLES = {
  eng: ['The tide is turning.', 'Then we leave tonight.'],
  tur: ['Gelgit dönüyor.', 'O hâlde bu gece gidiyoruz.'],
};
const VOICES = { eng: ['en', 'This is the English version.'], tur: ['tr', 'Bu, Türkçe sürüm.'] } as const;
const NAMES = { eng: 'English', tur: 'Türkçe' };
/**
 * Height and declared bits per second. A height must divide by 9 to give a whole width: 270 makes
 * 480x270.
 */
const HEIGHTS = [
  [180, 120_000],
  [270, 220_000],
  [360, 380_000],
] as const;

/** Two spoken languages, two text tracks, three heights. */
async function languages() {
  const seconds = 60;
  const folder = join(OUT, 'languages');
  mkdirSync(folder, { recursive: true });
  const image = await picture(4);
  const master = ['#EXTM3U', '#EXT-X-VERSION:7'];
  const hls = (name: string, source: string) =>
    ffmpeg`-i ${source} -c copy -t ${seconds} -f hls -hls_time 6 -hls_playlist_type vod -hls_flags single_file -hls_segment_type fmp4 -hls_segment_filename ${join(folder, `${name}.mp4`)} ${join(folder, `${name}.m3u8`)}`;
  for (const language of ['eng', 'tur'] as const) {
    const [voice, sentence] = VOICES[language];
    const [speech, sound] = [join(work, `${language}.wav`), join(work, `${language}.m4a`)];
    execFileSync('espeak-ng', ['-v', voice, '-s', '130', '-w', speech, sentence]);
    // The padding leaves a pause after the sentence. The loop has no end of its own, so -t stops
    // it.
    ffmpeg`-i ${speech} -af apad=whole_dur=5,aloop=loop=-1:size=110250 -t ${seconds} -c:a aac -b:a 32k -ar 44100 ${sound}`;
    hls(language, sound);
    const [first, second] = SUBTITLES[language];
    const at = (sec: number) => `00:00:${`${sec}`.padStart(2, '0')}.000`;
    // Ten rounds of 6 seconds, 3 for each line. The last would end at 60, which isn't a valid
    // number of seconds in a timestamp, so it is held at 59.
    const cues = Array.from(
      { length: 10 },
      (_, i) =>
        `${at(i * 6)} --> ${at(i * 6 + 3)}\n${first}\n\n${at(i * 6 + 3)} --> ${at(Math.min(59, i * 6 + 6))}\n<b>${second}</b>\n`,
    );
    writeFileSync(join(folder, `${language}.vtt`), `WEBVTT\n\n${cues.join('\n')}`);
    writeFileSync(
      join(folder, `${language}.text.m3u8`),
      `#EXTM3U\n#EXT-X-TARGETDURATION:${seconds}\n#EXT-X-PLAYLIST-TYPE:VOD\n#EXTINF:${seconds},\n${language}.vtt\n#EXT-X-ENDLIST\n`,
    );
    const [name, isFirst] = [NAMES[language], language === 'eng' ? 'YES' : 'NO'];
    master.push(
      `#EXT-X-MEDIA:TYPE=AUDIO,GROUP-ID="sound",LANGUAGE="${language}",NAME="${name}",DEFAULT=${isFirst},AUTOSELECT=YES,URI="${language}.m3u8"`,
      `#EXT-X-MEDIA:TYPE=SUBTITLES,GROUP-ID="text",LANGUAGE="${language}",NAME="${name}",DEFAULT=NO,AUTOSELECT=YES,URI="${language}.text.m3u8"`,
    );
  }
  for (const [height, bandwidth] of HEIGHTS) {
    const size = `${(height * 16) / 9}x${height}`;
    const video = join(work, `${height}.mp4`);
    // 72 frames at 12 a second are 6 seconds, the segment length in hls. Without extra key frames
    // at scene cuts, all three heights can be cut at the same moments, so a player can switch
    // between them.
    ffmpeg`-i ${image} -vf ${[glide(seconds, 12, size), text(`${height}p`, '12', '10', 22)].join()} -t ${seconds} -c:v libx264 -profile:v main -preset veryslow -crf 34 -g 72 -keyint_min 72 -sc_threshold 0 -pix_fmt yuv420p ${video}`;
    hls(`${height}p`, video);
    master.push(
      `#EXT-X-STREAM-INF:BANDWIDTH=${bandwidth},RESOLUTION=${size},CODECS="avc1.4d401e,mp4a.40.2",AUDIO="sound",SUBTITLES="text"`,
      `${height}p.m3u8`,
    );
  }
  writeFileSync(join(folder, 'master.m3u8'), `${master.join('\n')}\n`);
}

// Whatever else lies in this folder is lost, so it should hold only what this script writes.
rmSync(OUT, { recursive: true, force: true });
mkdirSync(OUT, { recursive: true });
// The position gives the folder its name, so a new order changes which picture is in live/1.
for (const [i, number] of LIVE_PICTURES.entries()) await liveClip(number, i + 1);
await film();
await languages();
rmSync(work, { recursive: true });
