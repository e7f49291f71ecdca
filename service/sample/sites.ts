/*
 * Gathers the four sample sites into the one object that the service's Sites type asks for.
 */
import type { Sites } from '../service';
import { sampleSports } from './sports';
import { sampleSubtitles } from './subtitles';
import { sampleTitles } from './titles';
import { sampleTrakt } from './trakt';

export const sampleSites: Sites = {
  titles: sampleTitles,
  sports: sampleSports,
  trakt: sampleTrakt,
  subtitles: sampleSubtitles,
};
