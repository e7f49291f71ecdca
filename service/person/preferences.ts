/*
 * Reads and writes one owner's settings as a single JSON row, and keeps the PIN apart in its own
 * table, as a hash. Changing the PIN and verifying it go through the same check, which shares one
 * count of failed tries per owner. A PUT deals with the PIN first, so a wrong current one throws
 * before any preference is written.
 */
import { z } from 'zod';
import { PreferencesDto, PreferencesPutReq } from '../../src/api/contracts/userData';
import { hashSecret, isSecret } from '../accounts/passwords';
import { createTries } from '../accounts/tries';
import { check } from '../check';
import { Failure } from '../failure';
import type { Owner, Routes, Service } from '../service';

const DEFAULTS: PreferencesDto = {
  homeLayout: null,
  preferredAudioLang: null,
  preferredSubLang: null,
  adultMode: 'pin',
  locale: 'en',
  hiddenGroups: [],
  pinnedGroups: [],
  sportsCountries: [],
  epgUpdateHours: 12,
  subtitleStyle: null,
  autoplayNext: true,
};

export function preferencesOf({ db }: Service, owner: Owner): PreferencesDto {
  const row = db
    .prepare<[string], { json: string }>('select json from preferences where owner = ?')
    .get(owner);
  // Stored fields win over the defaults, and without a row the spread adds nothing. A row with
  // only locale 'de' still gives epgUpdateHours 12.
  return { ...DEFAULTS, ...(row && JSON.parse(row.json)) };
}

export const routes: Routes = (app, service) => {
  const { db } = service;
  const tries = createTries(service.now);

  /** While no PIN is set, none is right. */
  const checkPin = async (owner: Owner, pin: string) => {
    tries.refuseTooMany(owner);
    const row = db.prepare<[string], { pin: string }>('select pin from pins where owner = ?').get(owner);
    if (await isSecret(pin, row?.pin)) return tries.forget(owner);
    tries.noteFailure(owner);
    throw new Failure(403, 'pin_incorrect', 'errors.pin_incorrect');
  };

  app.get('/preferences', (request) => preferencesOf(service, request.owner));

  app.put('/preferences', async ({ owner, body }, reply) => {
    const { newPin, currentPin = '' } = check(PreferencesPutReq, body);
    if (newPin) {
      const hasPin = db.prepare('select 1 from pins where owner = ?').get(owner) !== undefined;
      // The first PIN needs no current one. Once one is set, leaving out currentPin checks '' and
      // counts as a failed try.
      if (hasPin || currentPin) await checkPin(owner, currentPin);
      db.prepare('insert or replace into pins (owner, pin) values (?, ?)').run(
        owner,
        await hashSecret(newPin),
      );
    }
    const preferences = check(PreferencesDto, body);
    // The row is replaced whole, not merged with what was stored.
    db.prepare('insert or replace into preferences (owner, json) values (?, ?)').run(
      owner,
      JSON.stringify(preferences),
    );
    return reply.code(204).send();
  });

  app.post('/preferences/verify-pin', async ({ owner, body }, reply) => {
    await checkPin(owner, check(z.object({ pin: z.string().max(16) }), body).pin);
    return reply.code(204).send();
  });
};
