/*
 * Imitates a subtitle site for one owner at a time. Login stores a link with the user name, a
 * download counter and the preferred languages; status, preferences and download read that link
 * and, where needed, write it back whole. Search invents its results from the request and stores
 * nothing. Actions that need a connection go through linked, which turns a missing link into a
 * 409.
 */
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
import { linkOf, removeLink, saveLink } from './links';
import { between } from './random';

type SubtitlesLink = { username: string; downloads: number; languages: string[] };

/**
 * Held against the counter in the link, which starts at 0 on login and grows by one with each
 * download.
 */
const DAILY_DOWNLOADS = 20;
const LANGUAGES = {
  en: 'English',
  de: 'Deutsch',
  fr: 'Français',
  es: 'Español',
  it: 'Italiano',
  tr: 'Türkçe',
  nl: 'Nederlands',
  pt: 'Português',
};

/** A pretend subtitle site with its accounts, its limits and its files. */
export const routes: Routes = (app, service) => {
  // Where there is no link, 'link && value' yields null, so the account fields are null rather
  // than 0 or false.
  const statusOf = (link: SubtitlesLink | null): OpenSubtitlesStatusDto => ({
    available: true,
    connected: link !== null,
    username: link?.username ?? null,
    userLevel: link && 'Sub leecher',
    vip: link && false,
    allowedDownloads: link && DAILY_DOWNLOADS,
    downloadsCount: link?.downloads ?? null,
    remainingDownloads: link && DAILY_DOWNLOADS - link.downloads,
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
    // A second login replaces the link, which puts the counter back to 0 and the languages back to
    // English.
    const link: SubtitlesLink = { username, downloads: 0, languages: ['en'] };
    saveLink(service, owner, 'subtitles', link);
    return statusOf(link);
  });

  app.delete('/integrations/subtitles/connection', ({ owner }, reply) => {
    removeLink(service, owner, 'subtitles');
    return reply.code(204).send();
  });

  // Nothing to clear, as search results are computed anew each time.
  app.delete('/integrations/subtitles/cache', (_request, reply) => reply.code(204).send());

  app.get(
    '/integrations/subtitles/languages',
    (): OpenSubtitlesLanguagesDto => ({
      items: Object.entries(LANGUAGES).map(([code, name]) => ({ code, name })),
    }),
  );

  app.put('/integrations/subtitles/preferences', ({ owner, body }) => {
    const { languages } = check(OpenSubtitlesPreferencesReq, body);
    // The old link is spread first to keep user name and counter. Without a connection linked
    // throws before anything is saved.
    saveLink(service, owner, 'subtitles', { ...linked(owner), languages });
    return { preferredLanguages: languages };
  });

  app.post('/integrations/subtitles/search', ({ owner, body }): { items: SubtitleResultDto[] } => {
    // The default for languages is evaluated only if the request names none, so a search with its
    // own languages works without a connection.
    const {
      tmdbId = 0,
      query = '',
      seasonNum,
      episodeNum,
      languages = linked(owner).languages,
    } = check(SubtitleSearchReq, body);
    const place = seasonNum === undefined ? '' : `.S${seasonNum}E${episodeNum}`;
    // Two releases per language: 'en' and 'de' give four items, and an empty list gives none. The
    // second release is the one marked for the hearing impaired.
    const items = languages.flatMap((language) =>
      ['WEB', 'BluRay'].map((release, i) => ({
        fileId: between(1, 10 ** 8, tmdbId, query, place, language, i),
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
    // The quota is tested before the count is saved: at 19 the download passes and stores 20, and
    // the next one fails with 429.
    if (link.downloads >= DAILY_DOWNLOADS) throw new Failure(429, 'subtitle_quota', 'errors.subtitle_quota');
    saveLink(service, owner, 'subtitles', { ...link, downloads: link.downloads + 1 });
    return {
      url: `${service.publicUrl}/provider/subtitles/${fileId}.vtt`,
      expiresAt: new Date(service.now() + 3_600_000).toISOString(),
    };
  });
};
