/*
 * Tries all sources that have a key at the same time and puts the results into one sentence. A
 * trial that fails or takes too long becomes words like any other result, so one silent source
 * doesn't hide the rest.
 */
import type { Service } from './service';
import { soon } from './sources/answers';
import type { SourceName } from './sources/keys';
import { tryKey as trySportsDb } from './sports/theSportsDb';
import { tryKey as tryOpenSubtitles } from './subtitles/askOpenSubtitles';
import { tryKey as tryTmdb } from './titles/tmdb';
import { tryKey as tryTrakt } from './trakt/askTrakt';

const TRIALS: Record<SourceName, (service: Service) => Promise<boolean>> = {
  titles: tryTmdb,
  sports: trySportsDb,
  trakt: tryTrakt,
  subtitles: tryOpenSubtitles,
};
/**
 * Longer than the 15 seconds after which a single question to a source gives up by itself.
 */
const PATIENCE_MS = 20_000;

/** Tells which public sources answer, and whose key was refused; null without any key. */
export async function sourcesLine(service: Service): Promise<string | null> {
  const names = (Object.keys(TRIALS) as SourceName[]).filter((name) => service.sources[name]);
  const states = await Promise.all(
    names.map(async (name) => {
      // True and false both mean that the source was reached; only a rejection, `soon` running out
      // included, counts as no answer.
      const state = await soon(TRIALS[name](service), PATIENCE_MS).then(
        (isGood) => (isGood ? 'answers' : 'refuses its key'),
        () => 'does not answer',
      );
      return `${service.sources[name]!.title} ${state}`;
    }),
  );
  return states.length > 0 ? `Public sources: ${states.join(', ')}.` : null;
}
