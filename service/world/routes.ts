import { z } from 'zod';
import { check } from '../check';
import { Failure } from '../failure';
import { preferencesOf } from '../person/preferences';
import type { Routes } from '../service';
import {
  findLeagues,
  findTeams,
  fixtureBroadcasters,
  fixtureChannels,
  fixtureDetail,
  fixturesOfDay,
  followScores,
  leagueSchedule,
  liveFixtures,
  sportCountries,
  sportsCatalog,
  standingsOf,
  teamDetail,
} from './sports';
import { routes as subtitleRoutes } from './subtitles';
import { personDetail, titleDetail } from './titles';
import { routes as traktRoutes } from './trakt';

type ById = { Params: { id: string } };

/** What a service with the whole world's catalogues would answer, invented. */
export const routes: Routes = (app, service) => {
  traktRoutes(app, service);
  subtitleRoutes(app, service);
  followScores(service);

  const found = <Answer>(answer: Answer | null | undefined): Answer => {
    if (answer == null) throw new Failure(404, 'not_found', 'errors.not_found');
    return answer;
  };

  app.get('/title/:kind/:tmdbId', ({ owner, params }) => {
    const { kind, tmdbId } = check(
      z.object({ kind: z.enum(['movie', 'series']), tmdbId: z.coerce.number() }),
      params,
    );
    return titleDetail(service, owner, kind, tmdbId);
  });
  app.get<ById>('/person/:id', ({ owner, params }) => personDetail(service, owner, Number(params.id)));

  app.get('/sports/catalog', () => sportsCatalog(service));
  app.get('/sports/live', () => liveFixtures(service));
  app.get('/sports/fixtures', ({ query }) => {
    const today = new Date(service.now()).toISOString().slice(0, 10);
    const { date, sport } = check(
      z.object({ date: z.iso.date().default(today), sport: z.string().optional() }),
      query,
    );
    return fixturesOfDay(service, date, sport);
  });
  app.get<ById>('/sports/fixtures/:id', ({ params }) => found(fixtureDetail(service, params.id)));
  app.get<ById>('/sports/fixtures/:id/channels', ({ owner, params }) =>
    fixtureChannels(service, owner, params.id),
  );
  app.get<ById>('/sports/fixtures/:id/broadcasters', ({ owner, params }) =>
    fixtureBroadcasters(service, owner, params.id, preferencesOf(service, owner).sportsCountries),
  );
  app.get('/sports/leagues', ({ query }) => findLeagues(service, check(LeagueQuery, query)));
  app.get<ById>('/sports/leagues/:id', ({ params }) => found(findLeagues(service, { id: params.id })[0]));
  app.get<ById>('/sports/leagues/:id/teams', ({ params }) => findTeams(service, { leagueId: params.id }));
  app.get<ById>('/sports/leagues/:id/standings', ({ params }) => standingsOf(service, params.id) ?? []);
  app.get<ById>('/sports/leagues/:id/schedule', ({ params, query }) =>
    leagueSchedule(service, params.id, check(z.object({ which: z.enum(['next', 'past']) }), query).which),
  );
  app.get<ById>('/sports/teams/:id', ({ params }) => found(teamDetail(service, params.id)));
  app.get<ById>('/sports/:id/countries', ({ params }) => sportCountries(params.id));
  app.get<ById>('/sports/:id/leagues', ({ params, query }) =>
    findLeagues(service, { ...check(LeagueQuery, query), sport: params.id }),
  );
};

const LeagueQuery = z.object({
  sport: z.string().optional(),
  q: z.string().optional(),
  country: z.string().optional(),
});
