/*
 * Registers the GET endpoints for titles, people and sports, next to the subtitle and Trakt
 * routes, and starts the score watcher. A handler checks its input where a schema is given,
 * resolves league and fixture ids, and leaves the work to the sports, title or people modules.
 * Unknown league, fixture and team ids end in one shared not-found failure, and league and team
 * answers gain a flag for whether the calling owner follows them.
 */
import { z } from 'zod';
import { check } from '../check';
import { Failure } from '../failure';
import { followsOf } from '../person/follows';
import type { Owner, Routes } from '../service';
import { fixtureBroadcasters, fixtureChannels } from './broadcasters';
import { fixtureById, leagueById } from './leagues';
import { personDetail } from './people';
import {
  findFixtures,
  findLeagues,
  fixtureDetail,
  followScores,
  leagueCard,
  leagueSchedule,
  liveFixtures,
  sportCountries,
  sportsCatalog,
  standingsOf,
  teamDetail,
  teamsOf,
} from './sports';
import { routes as subtitleRoutes } from './subtitles';
import { titleDetail } from './titles';
import { routes as traktRoutes } from './trakt';

type ById = { Params: { id: string } };

/** What a service with the whole world's catalogues would answer, invented. */
export const routes: Routes = (app, service) => {
  traktRoutes(app, service);
  subtitleRoutes(app, service);
  followScores(service);

  const found = <Answer>(answer: Answer | null | undefined): Answer => {
    // The loose comparison catches null and undefined alike, while an empty list or 0 still counts
    // as an answer.
    if (answer == null) throw new Failure(404, 'not_found', 'errors.not_found');
    return answer;
  };

  app.get('/title/:kind/:tmdbId', ({ owner, params }) => {
    // Path values arrive as text, so '603' is coerced to 603; text that is no number becomes NaN,
    // which the schema rejects.
    const { kind, tmdbId } = check(
      z.object({ kind: z.enum(['movie', 'series']), tmdbId: z.coerce.number() }),
      params,
    );
    return titleDetail(service, owner, kind, tmdbId);
  });
  app.get<ById>('/person/:id', ({ owner, params }) => personDetail(service, owner, Number(params.id)));

  const marked = <Entry extends { id: string }>(owner: Owner, type: 'league' | 'team', entries: Entry[]) => {
    // Returning an empty array for other kinds filters and maps in one pass, leaving the followed
    // ids of this type.
    const refs = followsOf(service, owner).flatMap(({ entityType, entityRef }) =>
      entityType === type ? entityRef : [],
    );
    return entries.map((entry) => ({ ...entry, isFollowed: refs.includes(entry.id) }));
  };
  const league = (params: ById['Params']) => found(leagueById(params.id));
  const fixture = (params: ById['Params']) => found(fixtureById(params.id));

  app.get('/sports/catalog', () => sportsCatalog(service));
  app.get('/sports/live', () => liveFixtures(service));
  app.get('/sports/fixtures', ({ query }) =>
    findFixtures(
      service,
      check(z.object({ date: z.iso.date().optional(), sport: z.string().optional() }), query),
    ),
  );
  app.get<ById>('/sports/fixtures/:id', ({ params }) => fixtureDetail(service, fixture(params)));
  app.get<ById>('/sports/fixtures/:id/channels', ({ owner, params }) =>
    fixtureChannels(service, owner, fixture(params)),
  );
  app.get<ById>('/sports/fixtures/:id/broadcasters', ({ owner, params }) =>
    fixtureBroadcasters(service, owner, fixture(params)),
  );
  app.get('/sports/leagues', ({ owner, query }) =>
    marked(owner, 'league', findLeagues(service, check(LeagueQuery, query))),
  );
  // The single card goes through the list helper and is taken out again with [0], so the flag is
  // set just as in lists.
  app.get<ById>(
    '/sports/leagues/:id',
    ({ owner, params }) => marked(owner, 'league', [leagueCard(service, league(params))])[0],
  );
  app.get<ById>('/sports/leagues/:id/teams', ({ owner, params }) =>
    marked(owner, 'team', teamsOf(service, league(params))),
  );
  app.get<ById>('/sports/leagues/:id/standings', ({ params }) => standingsOf(service, league(params)) ?? []);
  app.get<ById>('/sports/leagues/:id/schedule', ({ params, query }) =>
    leagueSchedule(
      service,
      league(params),
      check(z.object({ which: z.enum(['next', 'past']) }), query).which,
    ),
  );
  // A missing team has to be caught before marking, which reads entry.id.
  app.get<ById>(
    '/sports/teams/:id',
    ({ owner, params }) => marked(owner, 'team', [found(teamDetail(service, params.id))])[0],
  );
  app.get<ById>('/sports/:id/countries', ({ params }) => sportCountries(params.id));
  // The path's sport is spread last and so overrides a sport in the query.
  app.get<ById>('/sports/:id/leagues', ({ owner, params, query }) =>
    marked(owner, 'league', findLeagues(service, { ...check(LeagueQuery, query), sport: params.id })),
  );
};

/**
 * Declared after the routes that use it, which works because handlers read it when a request
 * comes, after the module has loaded.
 */
const LeagueQuery = z.object({
  sport: z.string().optional(),
  q: z.string().optional(),
  country: z.string().optional(),
});
