/*
 * Plays a subtitle site without asking one: it keeps an account link per owner, makes up search
 * results and writes the files themselves. Logging in saves the link, which the other account
 * methods read and save again with changes. A search packs language and release into each file's
 * number, download turns that number into an address and counts it against the daily limit, and
 * subtitleFile unpacks the number to write the text.
 */
import { Failure } from '../failure';
import { preferencesOf } from '../preferences';
import type { Service } from '../service';
import { linkOf, needLink, removeLink, saveLink } from '../sources/links';
import type { SubtitleSite } from '../subtitles/site';
import { between } from './random';

/**
 * The downloads belong to the day stored beside them and mean nothing on another, so read them
 * through downloadsToday.
 */
type SubtitlesLink = { username: string; downloads: number; day: number; languages: string[] };

const DAY_MS = 86_400_000;
const DAILY_DOWNLOADS = 20;
const RELEASES = ['WEB', 'BluRay'];
/** Each with what is said in its files. */
const LANGUAGES = {
  en: ['English', 'The tide is turning.', 'Then we leave tonight.', 'And who will tell the others?'],
  de: ['Deutsch', 'Das Wasser kommt zurück.', 'Dann fahren wir heute Nacht.', 'Und wer sagt es den anderen?'],
  fr: ['Français', 'La marée tourne.', 'Alors nous partons ce soir.', 'Et qui préviendra les autres ?'],
  es: ['Español', 'La marea está cambiando.', 'Entonces salimos esta noche.', '¿Y quién avisa a los demás?'],
  it: ['Italiano', 'La marea sta cambiando.', 'Allora partiamo stanotte.', 'E chi lo dice agli altri?'],
  tr: ['Türkçe', 'Gelgit dönüyor.', 'O hâlde bu gece gidiyoruz.', 'Peki ötekilere kim söyleyecek?'],
  nl: ['Nederlands', 'Het tij keert.', 'Dan vertrekken we vanavond.', 'En wie vertelt het de anderen?'],
  pt: ['Português', 'A maré está a mudar.', 'Então partimos esta noite.', 'E quem avisa os outros?'],
};
/**
 * The order matters beyond display: a code's position is part of each file number. Reordering or
 * inserting languages changes what numbers already handed out stand for.
 */
const CODES = Object.keys(LANGUAGES) as (keyof typeof LANGUAGES)[];

/** A pretend subtitle site with its accounts, its limits and its files. */
export const sampleSubtitles: SubtitleSite = {
  // Fields written as link && value are null while no account is linked, which differs from a
  // linked account with 0 downloads or without vip.
  status(service, owner) {
    const link = linkOf<SubtitlesLink>(service, owner, 'subtitles');
    return {
      available: true,
      connected: link !== null,
      username: link?.username ?? null,
      userLevel: link && 'Sub leecher',
      vip: link && false,
      allowedDownloads: link && DAILY_DOWNLOADS,
      downloadsCount: link && downloadsToday(service, link),
      remainingDownloads: link && DAILY_DOWNLOADS - downloadsToday(service, link),
      preferredLanguages: link?.languages ?? [],
    };
  },

  logIn(service, owner, { username }) {
    const { locale } = preferencesOf(service, owner);
    // A new login starts with no downloads and with the owner's own locale as the one preferred
    // language.
    const link: SubtitlesLink = { username, downloads: 0, day: dayOf(service), languages: [locale] };
    saveLink(service, owner, 'subtitles', link);
  },

  disconnect: (service, owner) => removeLink(service, owner, 'subtitles'),

  languages: () => ({ items: CODES.map((code) => ({ code, name: LANGUAGES[code][0]! })) }),

  setLanguages(service, owner, languages) {
    const link = needLink<SubtitlesLink>(service, owner, 'subtitles');
    // Spreading the old link keeps the day's download count when the languages change.
    saveLink(service, owner, 'subtitles', { ...link, languages });
  },

  search(service, owner, { tmdbId = 0, query = '', seasonNum, episodeNum, languages }) {
    const link = needLink<SubtitlesLink>(service, owner, 'subtitles');
    // Languages named in the search win over the saved ones.
    const wanted = languages ?? link.languages;
    const place = seasonNum === undefined ? '' : `.S${seasonNum}E${episodeNum}`;
    // Going through CODES fixes the order and drops unknown languages: a wish for fr and en gives
    // two English files, then two French. The title's part of the number is drawn from title,
    // query and episode, not from the language, so all files of one search share it.
    return CODES.filter((code) => wanted.includes(code)).flatMap((language) =>
      RELEASES.map((release, i) => ({
        fileId: fileIdOf(language, i, between(1, 10 ** 6, tmdbId, query, place)),
        fileName: `sample${place}.${release}.${language}.srt`,
        language,
        release,
        hearingImpaired: i === 1,
        downloadCount: between(12, 9000, tmdbId, language, i),
        rating: null,
      })),
    );
  },

  download(service, owner, { fileId }) {
    const link = needLink<SubtitlesLink>(service, owner, 'subtitles');
    const downloads = downloadsToday(service, link);
    // With 19 downloads behind it the twentieth still goes through and is saved as 20; the next
    // one fails.
    if (downloads >= DAILY_DOWNLOADS) throw new Failure(429, 'subtitle_quota', 'errors.subtitle_quota');
    // Day and count must be saved together. On a new day downloadsToday gives 0, so this stores 1
    // under the new day.
    saveLink(service, owner, 'subtitles', { ...link, day: dayOf(service), downloads: downloads + 1 });
    return {
      url: `${service.publicUrl}/provider/subtitles/${fileId}.vtt`,
      expiresAt: new Date(service.now() + 3_600_000).toISOString(),
    };
  },

  clearCache() {}, // its files are written as they are asked for
};

/**
 * Whole days since 1970, so the limit starts anew at midnight UTC.
 */
const dayOf = ({ now }: Service) => Math.floor(now() / DAY_MS);
/**
 * Nothing resets the count at night; a count from another day simply reads as 0.
 */
const downloadsToday = (service: Service, { day, downloads }: SubtitlesLink) =>
  day === dayOf(service) ? downloads : 0;

/** A file's number tells its language and release, so that none has to be kept. */
const fileIdOf = (language: keyof typeof LANGUAGES, release: number, title: number) =>
  (title * CODES.length + CODES.indexOf(language)) * RELEASES.length + release;

const FILM_SEC = 600;
const LINE_SEC = 4;

/**
 * Undoes fileIdOf. Title 5, French (position 2) and release 1 give (5 * 8 + 2) * 2 + 1 = 85; back
 * again, 85 % 2 is 1 and 42 % 8 is 2. The title isn't used, so all titles share the same lines.
 */
export function subtitleFile(fileId: number): string {
  const isForDeaf = fileId % RELEASES.length === 1;
  // The first entry is the language's name, not something said.
  const [, ...lines] = LANGUAGES[CODES[Math.floor(fileId / RELEASES.length) % CODES.length]!];
  const at = (sec: number) => new Date(sec * 1000).toISOString().slice(11, 23);
  // Makes 150 cues, each shown for three of its four seconds: the second runs from 00:00:04.000 to
  // 00:00:07.000. A cue ends in a line break and the join adds another, giving the blank line that
  // WebVTT needs between cues.
  const cues = Array.from({ length: FILM_SEC / LINE_SEC }, (_, i) => {
    const line = lines[i % lines.length]!;
    return `${at(i * LINE_SEC)} --> ${at(i * LINE_SEC + LINE_SEC - 1)}\n${isForDeaf ? `[♪] ${line}` : line}\n`;
  });
  return `WEBVTT\n\n${cues.join('\n')}`;
}
