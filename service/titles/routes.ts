import { z } from 'zod';
import { TitleKind } from '../../src/api/contracts/titles';
import { check } from '../check';
import { localeOf } from '../preferences';
import type { Routes } from '../service';
import { personOf, titleOf } from './titles';

export const routes: Routes = (app, service) => {
  app.get('/title/:kind/:tmdbId', ({ owner, params, query }) => {
    const { kind, tmdbId } = check(z.object({ kind: TitleKind, tmdbId: z.coerce.number() }), params);
    return titleOf(service, { owner, locale: localeOf(query) }, kind, tmdbId);
  });

  app.get<{ Params: { id: string } }>('/person/:id', ({ owner, params, query }) =>
    personOf(service, { owner, locale: localeOf(query) }, Number(params.id)),
  );
};
