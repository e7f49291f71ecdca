/*
 * Describes what the routes can ask of a subtitle site, and registers that type under the name by
 * which the service looks it up. State is reached through the service and owner passed in with a
 * call. Several members may answer at once or with a promise, so callers have to allow for both.
 */
import type {
  OpenSubtitlesLanguagesDto,
  OpenSubtitlesLoginReq,
  OpenSubtitlesStatusDto,
  SubtitleDownloadDto,
  SubtitleDownloadReq,
  SubtitleResultDto,
  SubtitleSearchReq,
} from '../../src/api/contracts/integrations';
import type { Owner, Service } from '../service';

/** What a subtitle site does for somebody with an account there. */
export type SubtitleSite = {
  /**
   * No promise is allowed here, so a status cannot wait for an answer from the site.
   */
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
  /**
   * Required leaves no field optional: a default such as an offset of 0 has to be filled in before
   * the call.
   */
  download: (
    service: Service,
    owner: Owner,
    file: Required<SubtitleDownloadReq>,
  ) => SubtitleDownloadDto | Promise<SubtitleDownloadDto>;
  clearCache: (service: Service) => void;
};

/**
 * Merges into the interface declared there, so the module must stay imported by its path.
 */
declare module '../service' {
  interface Sites {
    subtitles: SubtitleSite;
  }
}
