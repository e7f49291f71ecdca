import {
  type OpenSubtitlesLanguagesDto,
  OpenSubtitlesLoginReq,
  OpenSubtitlesPreferencesReq,
  type OpenSubtitlesStatusDto,
  type SubtitleDownloadDto,
  SubtitleDownloadReq,
  type SubtitleResultDto,
  SubtitleSearchReq,
} from '../../src/api/contracts/integrations';
import { check } from '../check';
import { Failure } from '../failure';
import type { Owner, Routes } from '../service';
import { linkOf, removeLink, saveLink } from '../sources/links';
import { between } from './random';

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
const CODES = Object.keys(LANGUAGES) as (keyof typeof LANGUAGES)[];

/** A pretend subtitle site with its accounts, its limits and its files. */
export const routes: Routes = (app, service) => {
  const today = () => Math.floor(service.now() / DAY_MS);
  const downloadsOf = (link: SubtitlesLink) => (link.day === today() ? link.downloads : 0);
  const statusOf = (link: SubtitlesLink | null): OpenSubtitlesStatusDto => ({
    available: true,
    connected: link !== null,
    username: link?.username ?? null,
    userLevel: link && 'Sub leecher',
    vip: link && false,
    allowedDownloads: link && DAILY_DOWNLOADS,
    downloadsCount: link && downloadsOf(link),
    remainingDownloads: link && DAILY_DOWNLOADS - downloadsOf(link),
    preferredLanguages: link?.languages ?? [],
  });
  const linked = (owner: Owner): SubtitlesLink => {
    const link = linkOf<SubtitlesLink>(service, owner, 'subtitles');
    if (!link) throw new Failure(409, 'integration_not_connected', 'errors.integration_not_connected');
    return link;
  };

  app.get('/integrations/subtitles/status', ({ owner }) => statusOf(linkOf(service, owner, 'subtitles')));

  app.post('/integrations/subtitles/login', ({ owner, body }) => {
    const { username } = check(OpenSubtitlesLoginReq, body);
    const link: SubtitlesLink = { username, downloads: 0, day: today(), languages: ['en'] };
    saveLink(service, owner, 'subtitles', link);
    return statusOf(link);
  });

  app.delete('/integrations/subtitles/connection', ({ owner }, reply) => {
    removeLink(service, owner, 'subtitles');
    return reply.code(204).send();
  });

  app.delete('/integrations/subtitles/cache', (_request, reply) => reply.code(204).send());

  app.get(
    '/integrations/subtitles/languages',
    (): OpenSubtitlesLanguagesDto => ({
      items: CODES.map((code) => ({ code, name: LANGUAGES[code][0]! })),
    }),
  );

  app.put('/integrations/subtitles/preferences', ({ owner, body }) => {
    const { languages } = check(OpenSubtitlesPreferencesReq, body);
    saveLink(service, owner, 'subtitles', { ...linked(owner), languages });
    return { preferredLanguages: languages };
  });

  app.post('/integrations/subtitles/search', ({ owner, body }): { items: SubtitleResultDto[] } => {
    const link = linked(owner);
    const {
      tmdbId = 0,
      query = '',
      seasonNum,
      episodeNum,
      languages = link.languages,
    } = check(SubtitleSearchReq, body);
    const place = seasonNum === undefined ? '' : `.S${seasonNum}E${episodeNum}`;
    const items = CODES.filter((code) => languages.includes(code)).flatMap((language) =>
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
    return { items };
  });

  app.post('/integrations/subtitles/download', ({ owner, body }): SubtitleDownloadDto => {
    const { fileId } = check(SubtitleDownloadReq, body);
    const link = linked(owner);
    const downloads = downloadsOf(link);
    if (downloads >= DAILY_DOWNLOADS) throw new Failure(429, 'subtitle_quota', 'errors.subtitle_quota');
    saveLink(service, owner, 'subtitles', { ...link, day: today(), downloads: downloads + 1 });
    return {
      url: `${service.publicUrl}/provider/subtitles/${fileId}.vtt`,
      expiresAt: new Date(service.now() + 3_600_000).toISOString(),
    };
  });
};

/** A file's number tells its language and release, so that none has to be kept. */
const fileIdOf = (language: keyof typeof LANGUAGES, release: number, title: number) =>
  (title * CODES.length + CODES.indexOf(language)) * RELEASES.length + release;

const FILM_SEC = 600;
const LINE_SEC = 4;

export function subtitleFile(fileId: number): string {
  const isForDeaf = fileId % RELEASES.length === 1;
  const [, ...lines] = LANGUAGES[CODES[Math.floor(fileId / RELEASES.length) % CODES.length]!];
  const at = (sec: number) => new Date(sec * 1000).toISOString().slice(11, 23);
  const cues = Array.from({ length: FILM_SEC / LINE_SEC }, (_, i) => {
    const line = lines[i % lines.length]!;
    return `${at(i * LINE_SEC)} --> ${at(i * LINE_SEC + LINE_SEC - 1)}\n${isForDeaf ? `[♪] ${line}` : line}\n`;
  });
  return `WEBVTT\n\n${cues.join('\n')}`;
}
