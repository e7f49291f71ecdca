/*
 * Looks one text up in the owner's channels, movies and series as well as in titles and sports,
 * and merges everything into a single answer.
 */
import { z } from 'zod';
import type { SearchRes } from '../src/api/contracts/search';
import { check } from './check';
import type { ItemKind } from './library/catalog';
import { searchItems } from './library/reading';
import { localeOf } from './preferences';
import type { Routes } from './service';
import { findSports } from './sports/sports';
import { findTitles } from './titles/titles';

const LIMIT = 30;

/**
 * Trimming comes before the limit, so 100 letters with blanks around them still pass.
 */
const SearchQuery = z.object({ q: z.string().trim().max(100) });

/** The user's own lists, and what public sources know. */
export const routes: Routes = (app, service) => {
  app.get('/search', async ({ owner, query }): Promise<SearchRes> => {
    const { q } = check(SearchQuery, query);
    const [titles, sports] = await Promise.all([
      findTitles(service, { owner, locale: localeOf(query) }, q),
      findSports(service, owner, q),
    ]);
    // A query of nothing but blanks gives empty lists here without a search, while the two lookups
    // above still run with it.
    const find = <Kind extends ItemKind>(kind: Kind) =>
      q ? searchItems(service, owner, kind, q, LIMIT) : [];
    return { channels: find('l'), movies: find('m'), series: find('s'), ...titles, ...sports };
  });
};
