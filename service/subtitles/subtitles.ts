import type {
  OpenSubtitlesLanguagesDto,
  OpenSubtitlesLoginReq,
  OpenSubtitlesStatusDto,
  SubtitleDownloadDto,
  SubtitleDownloadReq,
  SubtitleResultDto,
  SubtitleSearchReq,
} from '../../src/api/contracts/integrations';
import { sampleSubtitles } from '../sample/subtitles';
import type { Owner, Service } from '../service';
import { notAvailable } from '../sources/failures';
import { whoAnswers } from '../sources/whoAnswers';
import { openSubtitles } from './openSubtitles';

/** What a subtitle site does for somebody with an account there. */
export type SubtitleSite = {
  status: (service: Service, owner: Owner) => OpenSubtitlesStatusDto;
  logIn: (service: Service, owner: Owner, account: OpenSubtitlesLoginReq) => void | Promise<void>;
  disconnect: (service: Service, owner: Owner) => void;
  languages: (service: Service) => OpenSubtitlesLanguagesDto | Promise<OpenSubtitlesLanguagesDto>;
  /** Those that are looked for when a search names none. */
  setLanguages: (service: Service, owner: Owner, languages: string[]) => void;
  search: (
    service: Service,
    owner: Owner,
    wanted: SubtitleSearchReq,
  ) => SubtitleResultDto[] | Promise<SubtitleResultDto[]>;
  download: (
    service: Service,
    owner: Owner,
    file: Required<SubtitleDownloadReq>,
  ) => SubtitleDownloadDto | Promise<SubtitleDownloadDto>;
  clearCache: (service: Service) => void;
};

const SITES: Record<'source' | 'sample', SubtitleSite> = { source: openSubtitles, sample: sampleSubtitles };

function siteFor(service: Service, owner: Owner): SubtitleSite | null {
  const who = whoAnswers(service, owner, 'subtitles');
  return who && SITES[who];
}

export function subtitleSite(service: Service, owner: Owner): SubtitleSite {
  const site = siteFor(service, owner);
  if (site) return site;
  throw notAvailable();
}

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
