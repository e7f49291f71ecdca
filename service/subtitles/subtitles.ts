/*
 * Finds the subtitle site for an owner through whoAnswers, with openSubtitles as the candidate.
 * Work on a site that is not there throws, while a question for the status still gets an answer.
 */
import type { OpenSubtitlesStatusDto } from '../../src/api/contracts/integrations';
import type { Owner, Service } from '../service';
import { notAvailable } from '../sources/failures';
import { whoAnswers } from '../sources/whoAnswers';
import { openSubtitles } from './openSubtitles';
import type { SubtitleSite } from './site';

const siteFor = (service: Service, owner: Owner) => whoAnswers(service, owner, 'subtitles', openSubtitles);

export function subtitleSite(service: Service, owner: Owner): SubtitleSite {
  const site = siteFor(service, owner);
  if (site) return site;
  throw notAvailable();
}

/**
 * NONE stands further down, which works because it is read only when this is called, after the
 * module has loaded.
 */
export const subtitlesStatus = (service: Service, owner: Owner): OpenSubtitlesStatusDto =>
  siteFor(service, owner)?.status(service, owner) ?? NONE;

const NONE: OpenSubtitlesStatusDto = {
  available: false,
  connected: false,
  username: null,
  userLevel: null,
  vip: null,
  allowedDownloads: null,
  downloadsCount: null,
  remainingDownloads: null,
  preferredLanguages: [],
};
