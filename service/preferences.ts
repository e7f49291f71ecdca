/*
 * Keeps an owner's preferences, the language told by a device and the PIN in three tables, and
 * serves them over HTTP. Reading lays the rows over the defaults, while saving splits the PIN off
 * first and stores the rest as one JSON text. Both the check of a PIN and its change run through
 * one limiter per owner.
 */
import { z } from 'zod';
import { type PreferencesDto, PreferencesPutReq } from '../src/api/contracts/userData';
import { check } from './check';
import { Failure } from './failure';
import { hashSecret, isSecret } from './passwords';
import type { Owner, Routes, Service } from './service';
import { tellOtherDevices } from './tellOtherDevices';
import { limitTries } from './tries';

/** They name all hidden groups. */
const MAX_PREFERENCES_BYTES = 2_000_000;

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

/** Whatever language was saved with them, the one that a device has said counts: see `noteLocale`. */
export function preferencesOf({ db }: Service, owner: Owner): PreferencesDto {
  const row = db
    .prepare<[string], { json: string }>('select json from preferences where owner = ?')
    .get(owner);
  const said = db
    .prepare<[string], { locale: string }>('select locale from locales where owner = ?')
    .get(owner);
  // Later spreads win: with 'en' as default, 'de' saved and 'fr' told by a device, the answer is
  // 'fr'. A missing row spreads nothing, so a new owner gets the plain defaults.
  return { ...DEFAULTS, ...(row && JSON.parse(row.json)), ...said };
}

/** Each device says at its start in which language it is read. Its country doesn't matter. */
export function noteLocale({ db }: Service, owner: Owner, locale: string | undefined) {
  // Without a language, what was noted before stays.
  if (!locale) return;
  try {
    // Two letters are kept: 'pt-BR' becomes 'pt'.
    db.prepare('insert or replace into locales (owner, locale) values (?, ?)').run(owner, locale.slice(0, 2));
  } catch {
    // A full disk must not keep anybody from starting.
  }
}

const LocaleQuery = z.object({ locale: z.string().max(10).default(DEFAULTS.locale) });

/** In which language an answer is read. */
export const localeOf = (query: unknown): string => check(LocaleQuery, query).locale;

export const routes: Routes = (app, service) => {
  const { db } = service;
  const limited = limitTries(service.now);

  const pinOf = (owner: Owner) =>
    db.prepare<[string], string>('select pin from pins where owner = ?').pluck().get(owner);

  /** While no PIN is set, none is right. */
  const checkPin = (owner: Owner, pin: string) =>
    limited(owner, async () => {
      if (!pinOf(owner)) throw new Failure(409, 'pin_not_set', 'errors.pin_not_set');
      if (!(await isSecret(pin, pinOf(owner))))
        throw new Failure(403, 'pin_incorrect', 'errors.pin_incorrect');
    });

  app.get(
    '/preferences',
    ({ owner }): PreferencesDto => ({ ...preferencesOf(service, owner), hasPin: !!pinOf(owner) }),
  );

  app.put('/preferences', { bodyLimit: MAX_PREFERENCES_BYTES }, async (request, reply) => {
    const { owner, body } = request;
    // Both PINs are taken out here so that neither ends up in the JSON below.
    const { newPin, currentPin, ...preferences } = check(PreferencesPutReq, body);
    if (newPin) {
      // A first PIN needs no old one. A wrong one throws before anything is written, so the
      // preferences in the same request aren't saved either.
      if (currentPin || pinOf(owner)) await checkPin(owner, currentPin ?? '');
      const pin = await hashSecret(newPin);
      db.prepare('insert or replace into pins (owner, pin) values (?, ?)').run(owner, pin);
    }
    const json = JSON.stringify(preferences);
    // This replaces the whole row and merges nothing with what was saved before.
    db.prepare('insert or replace into preferences (owner, json) values (?, ?)').run(owner, json);
    tellOtherDevices(service, request, 'preferences');
    return reply.code(204).send();
  });

  app.post('/preferences/verify-pin', async ({ owner, body }, reply) => {
    await checkPin(owner, check(VerifyPinReq, body).pin);
    return reply.code(204).send();
  });
};

/**
 * It can stand below `routes`, as the handler reads it only when a request comes, after the module
 * has loaded.
 */
const VerifyPinReq = z.object({ pin: z.string().max(16) });
