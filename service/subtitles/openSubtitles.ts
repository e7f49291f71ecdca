/*
 * Answers for OpenSubtitles: it turns a search into the site's query, keeps the answer for a day,
 * and reduces it to the fields that the app shows. Account and file work is handed to the
 * neighbouring modules. What the site sends passes through the schemas at the end, which are
 * lenient for search results and strict for the list of languages.
 */
import { z } from 'zod';
import type { SubtitleResultDto, SubtitleSearchReq } from '../../src/api/contracts/integrations';
import type { Service } from '../service';
import { isSampleTitle } from '../sources/sampleIds';
import { accountOf, logIn, logOut, setLanguages, statusOf } from './account';
import { askOpenSubtitles, openSubtitlesOf, queryOf } from './askOpenSubtitles';
import { clearFiles, download } from './files';
import type { SubtitleSite } from './site';

const DAY_MS = 86_400_000;

export const openSubtitles: SubtitleSite = {
  status: statusOf,
  logIn,
  disconnect: logOut,
  // The key names no owner, so one list serves everybody for seven days.
  languages: (service) =>
    service.answers.keep('opensubtitles languages', 7 * DAY_MS, () => readLanguages(service)),
  setLanguages,
  search(service, owner, wanted) {
    const { languages } = accountOf(service, owner);
    // Sample titles get an empty list without a question to the site. For others the account's
    // languages are spread first, so that languages given in the search replace them.
    return isSampleTitle(wanted.tmdbId ?? 0) ? [] : find(service, { languages, ...wanted });
  },
  download,
  clearCache: clearFiles,
};

async function readLanguages(service: Service) {
  const answer = await askOpenSubtitles(service, '/infos/languages');
  // safeParse does not throw on an odd body, so a bad status and a bad shape both end in the same
  // trouble below.
  const { data } = Languages.safeParse(answer.body);
  if (answer.status !== 200 || !data) throw openSubtitlesOf(service).trouble(answer);
  return {
    items: data.data.map(({ language_code, language_name }) => ({
      code: language_code.toLowerCase(),
      name: language_name,
    })),
  };
}

async function find(service: Service, wanted: SubtitleSearchReq): Promise<SubtitleResultDto[]> {
  const query = searchOf(wanted);
  // The key is the query itself, so equal searches share an answer, whoever asks. A bad status
  // throws inside the callback and thus never becomes a result.
  const found = await service.answers.keep(`opensubtitles ${queryOf(query)}`, DAY_MS, async () => {
    const answer = await askOpenSubtitles(service, '/subtitles', { query });
    if (answer.status !== 200) throw openSubtitlesOf(service).trouble(answer);
    return resultsOf(answer.body);
  });
  return found ?? [];
}

/** A series is named, and which of its episodes. */
export function searchOf({ kind, tmdbId, query, seasonNum, episodeNum, languages = [] }: SubtitleSearchReq) {
  // An episode is looked up by its series: id 7001 goes out as parent_tmdb_id, with season and
  // episode beside it, while a film's id goes out as tmdb_id. Without an id, the words and the
  // kind are sent instead. Languages are expanded, freed of duplicates and sorted, so pt and de in
  // either order give de,pt-br,pt-pt.
  const isEpisode = kind === 'episode';
  return {
    ...(tmdbId ? { [isEpisode ? 'parent_tmdb_id' : 'tmdb_id']: tmdbId } : { query, type: kind }),
    ...(isEpisode && { season_number: seasonNum, episode_number: episodeNum }),
    languages: [...new Set(languages.flatMap((code) => VARIANTS[code] ?? code))].sort().join(),
    order_by: 'download_count',
    ai_translated: 'exclude',
    // Those are ten lines, for signs and foreign words.
    foreign_parts_only: 'exclude',
  };
}

/** Languages that the site knows only by country. */
const VARIANTS: Record<string, string[]> = { pt: ['pt-br', 'pt-pt'], zh: ['zh-cn', 'zh-tw'] };

/** Undefined when there was no list. What comes in parts is left out: the film is in one. */
export function resultsOf(body: unknown): SubtitleResultDto[] | undefined {
  const { data: entries } = z.object({ data: z.unknown().array() }).safeParse(body).data ?? {};
  // Entries are parsed one by one, so a broken one drops out alone and the others stay.
  return entries?.flatMap((entry) => {
    const { data } = Entry.safeParse(entry);
    const file = data?.attributes.files[0];
    if (!data || !file || data.attributes.files.length > 1) return [];
    const { language, release, hearing_impaired, download_count, ratings, votes } = data.attributes;
    return {
      fileId: file.file_id,
      fileName: file.file_name || release || '',
      language: language.toLowerCase(),
      release: release || null,
      hearingImpaired: hearing_impaired,
      downloadCount: download_count,
      rating: votes > 0 ? ratings : null,
    };
  });
}

const text = z.string().nullish().catch(null);

/**
 * An entry needs its language and valid file ids; the other fields fall back to null, false or 0
 * when they are missing or of the wrong type.
 */
const Entry = z.object({
  attributes: z.object({
    language: z.string(),
    release: text,
    hearing_impaired: z.boolean().catch(false),
    download_count: z.number().catch(0),
    ratings: z.number().nullable().catch(null),
    votes: z.number().catch(0),
    files: z.object({ file_id: z.int().positive(), file_name: text }).array(),
  }),
});

/**
 * Nothing falls back here: a single malformed language makes the whole list count as trouble.
 */
const Languages = z.object({
  data: z.object({ language_code: z.string(), language_name: z.string() }).array(),
});
