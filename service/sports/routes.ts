/*
 * Maps the GET addresses under /sports to the functions that answer them, and starts following the
 * live scores when the routes are registered. Queries pass through the schemas at the end before
 * they are used. Leagues and teams also go through marked, which adds whether the owner follows
 * them.
 */
import { z } from 'zod';
import { followedId } from '../../src/api/contracts/refs';
import { check } from '../check';
import { followsOf } from '../person/follows';
import type { Owner, Routes } from '../service';
import { followLiveScores } from './liveScores';
import {
  broadcastersOfFixture,
  channelsOfFixture,
  findLeagues,
  fixtureDetail,
  fixturesOf,
  leagueOf,
  liveFixtures,
  scheduleOf,
  sportCountries,
  sportsCatalog,
  tableOf,
  teamDetail,
  teamsOf,
} from './sports';

type ById = { Params: { id: string } };

export const routes: Routes = (app, service) => {
  followLiveScores(service);

  // Reads the owner's follows once for the whole list. They are narrowed to the type first, so
  // that a followed team doesn't mark a league with the same id.
  const marked = <Entry extends { id: string }>(owner: Owner, type: 'league' | 'team', entries: Entry[]) => {
    const refs = followsOf(service, owner).flatMap(({ entityType, entityRef }) =>
      entityType === type ? followedId(entityRef) : [],
    );
    return entries.map((entry) => ({ ...entry, isFollowed: refs.includes(entry.id) }));
  };

  app.get('/sports/catalog', ({ owner }) => sportsCatalog(service, owner));
  app.get('/sports/live', ({ owner }) => liveFixtures(service, owner));
  app.get('/sports/fixtures', ({ owner, query }) => fixturesOf(service, owner, check(FixtureQuery, query)));
  app.get<ById>('/sports/fixtures/:id', ({ params }) => fixtureDetail(service, params.id));
  app.get<ById>('/sports/fixtures/:id/channels', ({ owner, params }) =>
    channelsOfFixture(service, owner, params.id),
  );
  app.get<ById>('/sports/fixtures/:id/broadcasters', ({ owner, params }) =>
    broadcastersOfFixture(service, owner, params.id),
  );
  app.get('/sports/leagues', async ({ owner, query }) =>
    marked(owner, 'league', await findLeagues(service, owner, check(LeagueQuery, query))),
  );
  // The league is wrapped in a list of one because marked takes lists, and [0] takes it out again.
  // It must not be null, since marked reads its id.
  app.get<ById>(
    '/sports/leagues/:id',
    async ({ owner, params }) => marked(owner, 'league', [await leagueOf(service, params.id)])[0],
  );
  app.get<ById>('/sports/leagues/:id/teams', async ({ owner, params }) =>
    marked(owner, 'team', await teamsOf(service, params.id)),
  );
  app.get<ById>('/sports/leagues/:id/standings', ({ params }) => tableOf(service, params.id));
  // A schedule is either of next or of past matches, so which is required, unlike the fields of
  // the other queries.
  app.get<ById>('/sports/leagues/:id/schedule', ({ params, query }) =>
    scheduleOf(service, params.id, check(ScheduleQuery, query).which),
  );
  app.get<ById>(
    '/sports/teams/:id',
    async ({ owner, params }) => marked(owner, 'team', [await teamDetail(service, owner, params.id)])[0],
  );
  // The id is a sport here, not a number as for leagues and teams.
  app.get<ById>('/sports/:id/countries', ({ owner, params }) => sportCountries(service, owner, params.id));
  // The sport of the path comes after the spread and so wins over one in the query:
  // /sports/football/leagues?sport=tennis lists football.
  app.get<ById>('/sports/:id/leagues', async ({ owner, params, query }) =>
    marked(
      owner,
      'league',
      await findLeagues(service, owner, { ...check(LeagueQuery, query), sport: params.id }),
    ),
  );
};

/**
 * These constants stand below routes, which works because the handlers read them only when a
 * request comes. A date has to look like 2026-10-10.
 */
const FixtureQuery = z.object({ date: z.iso.date().optional(), sport: z.string().optional() });
const ScheduleQuery = z.object({ which: z.enum(['next', 'past']) });
const LeagueQuery = z.object({
  sport: z.string().optional(),
  q: z.string().optional(),
  country: z.string().optional(),
});
