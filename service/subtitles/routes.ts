/*
 * Puts the subtitle site behind HTTP. A handler takes the owner from the request, checks the body
 * where there is one, finds the owner's site and passes the work on. Finding the site throws when
 * there is none, except for the status, which can be asked at any time. Login and download run
 * under a time limit of their own.
 */
import {
  OpenSubtitlesLoginReq,
  type OpenSubtitlesPreferencesDto,
  OpenSubtitlesPreferencesReq,
  SubtitleDownloadReq,
  type SubtitleResultDto,
  SubtitleSearchReq,
} from '../../src/api/contracts/integrations';
import { check } from '../check';
import type { Routes } from '../service';
import { soon } from '../sources/answers';
import { fileOfTicket } from './files';
import { subtitleSite, subtitlesStatus } from './subtitles';

/** Some answers take several questions, and each may go without one. */
const PATIENCE_MS = 20_000;

export const routes: Routes = (app, service) => {
  app.get('/integrations/subtitles/status', ({ owner }) => subtitlesStatus(service, owner));

  app.post('/integrations/subtitles/login', async ({ owner, body }) => {
    const account = check(OpenSubtitlesLoginReq, body);
    // The login has to be over before the status is read, or the answer would still describe the
    // account as it was.
    await soon(subtitleSite(service, owner).logIn(service, owner, account), PATIENCE_MS);
    return subtitlesStatus(service, owner);
  });

  app.delete('/integrations/subtitles/connection', ({ owner }, reply) => {
    subtitleSite(service, owner).disconnect(service, owner);
    return reply.code(204).send();
  });

  app.delete('/integrations/subtitles/cache', ({ owner }, reply) => {
    // The owner only decides which site is asked; the clearing itself is not told whose files are
    // meant.
    subtitleSite(service, owner).clearCache(service);
    return reply.code(204).send();
  });

  app.get('/integrations/subtitles/languages', ({ owner }) =>
    subtitleSite(service, owner).languages(service),
  );

  app.put('/integrations/subtitles/preferences', ({ owner, body }): OpenSubtitlesPreferencesDto => {
    // The checked list is both stored and sent back, so the answer needs no second read.
    const { languages } = check(OpenSubtitlesPreferencesReq, body);
    subtitleSite(service, owner).setLanguages(service, owner, languages);
    return { preferredLanguages: languages };
  });

  // The body is checked after the site is found, so without a site even a malformed search gets
  // the answer that there is none.
  app.post(
    '/integrations/subtitles/search',
    async ({ owner, body }): Promise<{ items: SubtitleResultDto[] }> => ({
      items: await subtitleSite(service, owner).search(service, owner, check(SubtitleSearchReq, body)),
    }),
  );

  app.post('/integrations/subtitles/download', ({ owner, body }) =>
    soon(
      subtitleSite(service, owner).download(service, owner, check(SubtitleDownloadReq, body)),
      PATIENCE_MS,
    ),
  );

  // Players fetch it like any file, without a session. Only who asked for it knows the address.
  app.get<{ Params: { ticket: string } }>(
    '/integrations/subtitles/files/:ticket',
    { config: { isPublic: true } },
    ({ params }, reply) => reply.type('text/vtt').send(fileOfTicket(service, params.ticket)),
  );
};
