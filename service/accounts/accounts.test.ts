/*
 * Drives the accounts of a running test service over HTTP, as televisions and phones would:
 * sessions, link codes, mailed codes, passwords, PINs, device limits and what moves along when a
 * guest signs in. The tests share one service, one database and one clock that only moves forward,
 * so each uses device keys and addresses of its own. Most of them read the outcome through the
 * API; a few look into the database or the outbox, where the API doesn't show enough. Time limits
 * are tested by moving the clock, not by waiting.
 */
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { AuthSession, LinkCodeRes, LinkedDevicesRes } from '../../src/api/contracts/auth';
import { PlaylistDto } from '../../src/api/contracts/playlists';
import { PreferencesDto } from '../../src/api/contracts/userData';
import { newSubscriber, testProvider } from '../library/testProvider';
import { hashSecret } from '../passwords';
import { createDevice, type TestDevice, testService } from '../testService';
import { forgetLetters } from './mailedCodes';

// Hashing stays real; the spy only counts the calls, so that tests can tell whether and when a
// hash was begun.
vi.mock(import('../passwords'), async (load) => {
  const passwords = await load();
  return { ...passwords, hashSecret: vi.fn(passwords.hashSecret) };
});

const provider = testProvider();
const { url, dataDir, inside, moveClock, newDevice, mailedCode, signUp } = testService('off');

const DAY_MS = 86_400_000;

/**
 * The default is the password that signUp gives an account. The answer comes back unchecked, so a
 * test can look at a refusal or pass the pending call to `device.session` to get the session from
 * it.
 */
const login = (device: TestDevice, email: string, password = 'long enough') =>
  device.call('POST', '/auth/login', { email, password });

const linkCodeOf = async (tv: TestDevice) =>
  LinkCodeRes.parse((await tv.call('POST', '/auth/link-code')).body).code;

/**
 * Labels of follows serve as markers here: they show whose belongings a device sees at the moment.
 */
const labelsOf = async (device: TestDevice) =>
  ((await device.call('GET', '/follows')).body as { items: { label: string }[] }).items.map(
    ({ label }) => label,
  );

test('a session lasts; a lost or very old one starts anew on the same device', async () => {
  const tv = createDevice(url(), 'sessions-tv');
  const first = await tv.register();
  // While the device still has its token, registering again gives the same session back, token
  // included.
  expect(await tv.register()).toEqual(first);

  // Without the token, the device key alone finds the device again: same id, new token.
  tv.forget();
  const second = await tv.register();
  expect([second.deviceId, second.token === first.token]).toEqual([first.deviceId, false]);

  // Two steps of 364 days make 728 in all, more than a session lasts unused. It survives because
  // the registration in between renews it.
  for (let year = 0; year < 2; year++) {
    await moveClock(364 * DAY_MS);
    expect(await tv.register()).toEqual(second);
  }
  // Now 366 days pass without any use, and the session is over. The device is still known by its
  // key, but comes back as a guest.
  await moveClock(366 * DAY_MS);
  expect((await tv.call('GET', '/playlists')).code).toBe('unauthorized');
  expect(await tv.register()).toMatchObject({ deviceId: first.deviceId, userId: null });
});

test('a tab learns that another one of the same browser has replaced their session', async () => {
  // Both register with the same key, and the later registration replaces the token of the earlier.
  // The first tab hears session_revoked, which differs from the unauthorized of a session that ran
  // out.
  const [tab, other] = [await newDevice('device-of-tabs'), await newDevice('device-of-tabs')];
  expect((await tab.call('GET', '/playlists')).code).toBe('session_revoked');
  expect((await other.call('GET', '/playlists')).status).toBe(200);
});

test('a television is signed in from a phone, and signed out again', async () => {
  const [tv, phone] = [await newDevice('linked-tv'), await newDevice('linking-phone')];
  const claim = (code: string) => phone.call('POST', '/auth/link/claim', { code });
  // Followed while the television is still a guest, to see below that it goes along into the
  // account.
  await tv.call('POST', '/follows', { entityType: 'team', entityRef: 'f1.x', label: 'Harrow Bay' });
  const code = await linkCodeOf(tv);
  // A refusal for want of an account doesn't use up the code: the same one works further down.
  expect((await claim(code)).code).toBe('login_required');
  const { userId } = await signUp(phone, 'link@example.com');
  expect((await claim('WRONG1')).code).toBe('link_code_invalid');

  // The stream was opened as a guest, and the claim changes who the device belongs to, so the
  // service has to close it. If it stayed open, this wait would not end.
  const asGuest = await tv.listen('user');
  // Codes are accepted in small letters too.
  expect((await claim(code.toLowerCase())).status).toBe(204);
  await asGuest.closed;
  const session = await tv.get(AuthSession, '/auth/session');
  expect(session).toMatchObject({ userId, email: 'link@example.com', hasPassword: true });
  expect(await labelsOf(phone)).toEqual(['Harrow Bay']);
  // Once claimed, the same code is refused like a wrong one.
  expect((await claim(code)).code).toBe('link_code_invalid');

  const { devices, used, max } = await phone.get(LinkedDevicesRes, '/auth/devices');
  expect([used, max, devices.filter(({ current }) => current).length]).toEqual([2, 5, 1]);
  const asUser = await tv.listen('user');
  await phone.call('POST', `/auth/devices/${session.deviceId}/unlink`);
  await asUser.closed;
  expect((await tv.call('GET', '/playlists')).code).toBe('session_revoked');
  // Registering doesn't get around the sign-out while the device still holds its old token. Only
  // after forgetting it does the television start anew as a guest, and the follow stays behind in
  // the account.
  const registration = { deviceKey: 'linked-tv', platform: 'androidtv' };
  expect((await tv.call('POST', '/auth/device', registration)).code).toBe('session_revoked');
  tv.forget();
  expect((await tv.register()).userId).toBeNull();
  expect(await labelsOf(tv)).toEqual([]);

  // Nobody claims this code in time: after 11 minutes it is refused.
  const late = await linkCodeOf(tv);
  await moveClock(11 * 60_000);
  expect((await claim(late)).code).toBe('link_code_invalid');
});

test.each(['password', 'code'])(
  'who signs in with a %s on a friend’s device leaves the friend’s things there',
  async (road) => {
    // Both runs use the same service, so the road is part of the address and of the device names.
    const email = `visitor-with-${road}@example.com`;
    const own = await newSubscriber(url(), provider.url(), `own-with-${road}`);
    const friends = await newSubscriber(url(), provider.url(), `friends-with-${road}`);
    // A snapshot of what a device shows, to be compared as a whole: its lists, its follows and
    // whether it has a PIN.
    const belongings = async (device: TestDevice) => ({
      lists: (await device.get(PlaylistDto.array(), '/playlists')).map(({ id }) => id),
      labels: await labelsOf(device),
      hasPin: (await device.get(PreferencesDto, '/preferences')).hasPin,
    });
    const account = (username: string) => ({ type: 'xtream', url: provider.url(), username, password: '1' });
    await signUp(own, email);
    // What the account holds: one list, no follow and no PIN. The friend's device has one of each,
    // so any mixing of the two would show.
    const visitors = { lists: [await own.add(account('visitor'))], labels: [], hasPin: false };
    const left = { lists: [await friends.add(account('friend'))], labels: ['Harrow Bay'], hasPin: true };
    await friends.call('POST', '/follows', { entityType: 'team', entityRef: 'f1.x', label: 'Harrow Bay' });
    const preferences = await friends.get(PreferencesDto, '/preferences');
    await friends.call('PUT', '/preferences', { ...preferences, newPin: '1111' });

    // The two roads into the account: the friend's device logs in itself, or the visitor's phone
    // claims the code shown on it.
    if (road === 'password') await friends.session(login(friends, email));
    else await own.call('POST', '/auth/link/claim', { code: await linkCodeOf(friends) });
    expect(await belongings(friends)).toEqual(visitors);

    // Nor do they go along with who signs in once more, and has no list by then.
    await own.call('DELETE', `/playlists/${visitors.lists[0]}`);
    // With its only list deleted, the account looks like one that a guest's things could go into.
    // The device is already signed in, though, and what its guest had left there must stay out.
    const { deviceId } = await friends.session(login(friends, email));
    expect(await belongings(friends)).toEqual({ ...visitors, lists: [] });

    // After the sign-out and a new registration, the friend's list, follow and PIN are back as
    // they were.
    await friends.call('POST', `/auth/devices/${deviceId}/unlink`);
    friends.forget();
    await friends.register();
    expect(await belongings(friends)).toEqual(left);
  },
);

test('a guest’s list goes along into an account that has none or the same, with the password that worked last', async () => {
  provider.answers['/list'] = '#EXTM3U\n#EXTINF:-1,One\nhttp://tv.example/1\n';
  // Three guests with the same list address but for the password. Each waits until its list is
  // ready and then moves the clock by a second, so it is clear which password worked last.
  const newGuest = async (name: string, password: string) => {
    const tv = await newSubscriber(url(), provider.url(), `same-list-${name}`);
    await tv.add({ type: 'm3u', url: `${provider.url()}/list?username=me&password=${password}` });
    await expect.poll(async () => (await tv.firstPlaylist()).status).toBe('ready');
    await moveClock(1000);
    return tv;
  };
  const phone = await newDevice('same-list-phone');
  const email = 'same-list@example.com';
  await signUp(phone, email);
  const [first, before, later] = [
    await newGuest('1', 'old'),
    await newGuest('2', 'old'),
    await newGuest('3', 'new'),
  ];
  const heard = await phone.listen('user');
  // Read from the database, to compare the stored password itself; the part after `password=` is
  // taken from each address.
  const stored = inside().db.prepare('select url from playlists where owner = ?').pluck();
  const passwords: unknown[] = [];
  // They sign in in another order than their lists were loaded. The first brings "old", the later
  // one replaces it with "new", and the one before, though last to sign in, leaves "new" alone
  // because its own worked earlier. Each inner array has one entry, so the three lists stay one.
  for (const tv of [first, later, before]) {
    const { userId } = await tv.session(login(tv, email));
    passwords.push(stored.all(`user:${userId}`).map((address) => `${address}`.split('password=')[1]));
  }
  expect(passwords).toEqual([['old'], ['new'], ['new']]);
  // The phone, signed in all along, is told that the lists of its account changed.
  await expect.poll(() => heard.frames).toContainEqual({ t: 'changed', what: 'playlists' });
});

test('a provider’s account is one list, whether or not its address ends in a slash', async () => {
  const phone = await newSubscriber(url(), provider.url(), 'slashed-phone');
  const tv = await newSubscriber(url(), provider.url(), 'slashed-tv');
  const add = async (device: typeof tv, end: string) => {
    const account = { type: 'xtream', username: 'household', password: '1' };
    const id = await device.add({ ...account, url: provider.url() + end });
    await expect.poll(async () => (await device.firstPlaylist()).status).toBe('ready');
    return id;
  };
  const lists = async () => (await phone.get(PlaylistDto.array(), '/playlists')).map(({ id }) => id);
  // The reference starts with the id of the television's list, which will give way to the phone's.
  // The follow has to be rewritten to the id that remains, or it would point to nothing.
  const favourite = { entityType: 'channel', entityRef: `${await add(tv, '/')}:7` };
  await tv.call('POST', '/follows', favourite);
  await moveClock(1000);
  const email = 'slashed@example.com';
  await signUp(phone, email);
  const id = await add(phone, '');
  await tv.session(login(tv, email));
  expect(await lists()).toEqual([id]);
  expect((await phone.call('GET', '/follows')).body).toMatchObject({ items: [{ entityRef: `${id}:7` }] });

  // The other spelling of the address adds no second list.
  await add(phone, '/');
  expect(await lists()).toEqual([id]);
  // Deleted and added again, the list gets its former id.
  await phone.call('DELETE', `/playlists/${id}`);
  await add(phone, '');
  expect(await lists()).toEqual([id]);

  // For a plain playlist address the slash does count: these two are different lists, which makes
  // three with the account above.
  for (const path of ['/list', '/list/']) {
    provider.answers[path] = '#EXTM3U\n#EXTINF:-1,One\nhttp://tv.example/1\n';
    await phone.add({ type: 'm3u', url: provider.url() + path });
  }
  expect(await lists()).toHaveLength(3);
});

test('an account has the language that one of its devices said at its last start', async () => {
  const tv = await newDevice('speaking-tv');
  const start = (locale: string) =>
    tv.session(tv.call('POST', '/auth/device', { deviceKey: 'speaking-tv', platform: 'androidtv', locale }));
  const preferences = () => tv.get(PreferencesDto, '/preferences');
  await start('de');
  await signUp(tv, 'speaking@example.com');
  // The language sent with the preferences is ignored; only the one given at a device's start
  // counts, cut down to its main part: pt-PT becomes pt.
  await tv.call('PUT', '/preferences', { ...(await preferences()), locale: 'en' });
  expect((await preferences()).locale).toBe('de');
  await start('pt-PT');
  expect((await preferences()).locale).toBe('pt');
});

test('a code never takes along what belongs to an account', async () => {
  const [victim, taker] = [await newDevice('victim-phone'), await newDevice('taker-phone')];
  await signUp(victim, 'victim@example.com');
  await victim.call('POST', '/follows', { entityType: 'team', entityRef: 'f1.y', label: 'Mine' });
  // This code comes from a device that is signed in, so the follow belongs to the account and not
  // to a guest. Whatever the claim does to the device, the follow must stay with its owner.
  const code = await linkCodeOf(victim);
  await signUp(taker, 'taker@example.com');
  await taker.call('POST', '/auth/link/claim', { code });
  expect(await labelsOf(taker)).toEqual([]);
  await victim.session(login(victim, 'victim@example.com'));
  expect(await labelsOf(victim)).toEqual(['Mine']);
});

test('the code of a television that was signed out is worth nothing', async () => {
  const [phone, tv] = [await newDevice('code-phone'), await newDevice('television-with-code')];
  await signUp(phone, 'code@example.com');
  await tv.session(login(tv, 'code@example.com'));
  // The code is asked for while the television is signed in. No time passes before the claim, so
  // it is the sign-out that voids it, not its age.
  const code = await linkCodeOf(tv);
  const { deviceId } = await tv.get(AuthSession, '/auth/session');
  await phone.call('POST', `/auth/devices/${deviceId}/unlink`);
  expect((await phone.call('POST', '/auth/link/claim', { code })).code).toBe('link_code_invalid');
});

// The first PIN enters an account that is being made. The second guest joins an account that has
// one, so 1111 opens both devices and 2222 opens neither.
test('a guest’s PIN goes along into a new account, and never replaces that of one', async () => {
  const [first, second] = [await newDevice('pin-first'), await newDevice('pin-second')];
  const isPin = async (device: TestDevice, pin: string) =>
    (await device.call('POST', '/preferences/verify-pin', { pin })).status === 204;
  for (const [device, newPin] of [
    [first, '1111'],
    [second, '2222'],
  ] as const) {
    // The preferences are sent back whole with newPin added. What can be read afterwards is only
    // hasPin, not the PIN.
    const preferences = await device.get(PreferencesDto, '/preferences');
    expect(preferences.hasPin).toBe(false);
    await device.call('PUT', '/preferences', { ...preferences, newPin });
    expect((await device.get(PreferencesDto, '/preferences')).hasPin).toBe(true);
  }
  await signUp(first, 'pin@example.com');
  await second.session(login(second, 'pin@example.com'));
  expect([await isPin(first, '1111'), await isPin(second, '1111'), await isPin(second, '2222')]).toEqual([
    true,
    true,
    false,
  ]);
});

test('mailed codes register and reset once, and old ones no more', async () => {
  const phone = await newDevice('mail-phone');
  const email = 'mail@example.com';
  const start = () => phone.call('POST', '/auth/register/start', { email, password: 'long enough' });
  const verify = (code: string) => phone.call('POST', '/auth/register/verify', { email, code });
  await start();
  const old = mailedCode();
  // After 16 minutes the code is too old. The same step makes outdated all letters sent by the
  // tests before, which the count below depends on.
  await moveClock(16 * 60_000);
  expect((await verify(old)).code).toBe('otp_invalid');
  await start();
  // Only the fresh letter may be left, both as a file in the outbox and as a row in the table. The
  // code in it is needed right after.
  forgetLetters(inside());
  expect(readdirSync(join(dataDir(), 'outbox'))).toHaveLength(1);
  expect(inside().db.prepare('select email from letters').all()).toEqual([{ email }]);
  await phone.session(verify(mailedCode()));
  expect((await start()).code).toBe('email_taken');

  // A reset needs no device of the account: one that was not part of it asks for the code, uses it
  // once and is signed in by it. The old password is refused from then on.
  const stranger = await newDevice('other-phone');
  await stranger.call('POST', '/auth/password/forgot', { email });
  const reset = { email, code: mailedCode(), newPassword: 'longer still' };
  await stranger.session(stranger.call('POST', '/auth/password/reset', reset));
  expect((await stranger.call('POST', '/auth/password/reset', reset)).code).toBe('otp_invalid');
  expect((await login(phone, email)).code).toBe('invalid_credentials');
  expect((await login(phone, email, 'longer still')).status).toBe(200);
});

test('a code is good only on the device that asked for it, with the password given there', async () => {
  const [owner, stranger] = [await newDevice('named-owner'), await newDevice('named-stranger')];
  const email = 'named@example.com';
  const start = (device: TestDevice, password: string) =>
    device.call('POST', '/auth/register/start', { email, password });
  await start(owner, 'of the owner');
  const code = mailedCode();
  // The pause between two letters goes by the address, so another device can't have one sent at
  // once either. After 61 seconds it can.
  expect((await start(stranger, 'of a stranger')).code).toBe('rate_limited');
  await moveClock(61_000);
  await start(stranger, 'of a stranger');
  // The owner's device sends the code that the stranger asked for and is refused. Neither this
  // attempt nor the newer letter spoils the owner's code, and the account gets the password that
  // was given along with it.
  const verify = (sent: string) => owner.call('POST', '/auth/register/verify', { email, code: sent });
  expect((await verify(mailedCode())).code).toBe('otp_invalid');
  await owner.session(verify(code));
  expect((await login(owner, email, 'of a stranger')).code).toBe('invalid_credentials');
  expect((await login(owner, email, 'of the owner')).status).toBe(200);
});

test('a forgotten password is set also where five devices are gone, and only for the right code', async () => {
  const phones = await Promise.all([1, 2, 3, 4, 5, 6].map((number) => newDevice(`cleared-${number}`)));
  const sixth = phones[5]!;
  const email = 'cleared@example.com';
  await signUp(phones[0]!, email);
  // Five devices fill the account. Two minutes lie between their logins, so that phones[0] is the
  // one unused for longest.
  for (const phone of phones.slice(1, 5)) {
    await moveClock(120_000);
    await phone.session(login(phone, email));
    await phone.call('GET', '/playlists');
  }
  await sixth.call('POST', '/auth/password/forgot', { email });
  const reset = (code: string) =>
    sixth.call('POST', '/auth/password/reset', { email, code, newPassword: 'longer still' });
  // Cleared so that only what follows is counted: a wrong code must be turned down before the
  // costly hash of the new password is begun.
  vi.mocked(hashSecret).mockClear();
  expect((await reset('wrong')).code).toBe('otp_invalid');
  expect(hashSecret).not.toHaveBeenCalled();
  // The sixth device is let in by the reset, and the count stays at five because the longest
  // unused one was signed out for it. The next in line, phones[1], keeps its session.
  await sixth.session(reset(mailedCode()));
  expect((await sixth.get(LinkedDevicesRes, '/auth/devices')).used).toBe(5);
  expect((await phones[0]!.call('GET', '/playlists')).code).toBe('session_revoked');
  expect((await phones[1]!.call('GET', '/playlists')).status).toBe(200);
});

test('whoever types a PIN or a password doesn’t wait for a crowd of registrations', async () => {
  const [crowd, tv] = [await newDevice('crowd-phone'), await newDevice('crowd-pin-tv')];
  // Fetched and cleared before the crowd starts, so that the count below covers the registrations
  // alone.
  const preferences = await tv.get(PreferencesDto, '/preferences');
  vi.mocked(hashSecret).mockClear();
  let registered = 0;
  const registrations = Array.from({ length: 20 }, async (_, i) => {
    await crowd.call('POST', '/auth/register/start', { email: `${i}@example.com`, password: 'long enough' });
    registered++;
  });
  // The spy counts hashes asked for, not finished. At 20 the whole crowd is waiting, and the PIN,
  // which comes after them, must still be answered before the last registration is.
  await expect.poll(() => vi.mocked(hashSecret).mock.calls.length).toBe(20);
  await tv.call('PUT', '/preferences', { ...preferences, newPin: '1234' });
  expect(registered).toBeLessThan(20);
  // Waiting for the rest keeps their work out of the next test.
  await Promise.all(registrations);
});

test('guesses are limited, also when they come all at once, and lock out strangers only', async () => {
  const [phone, stranger] = [await newDevice('guess-phone'), await newDevice('guess-stranger')];
  await signUp(phone, 'guess@example.com');
  // Sent all at once, so a limit that counted only finished attempts would let too many through.
  // Of 30 guesses 10 are tried and 20 refused.
  const answers = await Promise.all(
    Array.from({ length: 30 }, (_, i) => login(stranger, 'guess@example.com', `guess ${i}`)),
  );
  const refused = answers.filter(({ code }) => code === 'rate_limited');
  expect(refused.length).toBe(20);
  // The limit holds for the account: a new device is refused even with the right password.
  const another = await newDevice('guess-another');
  expect((await login(another, 'guess@example.com')).code).toBe('rate_limited');
  // A device that belonged to the account may still log in during the lock, even after it was
  // signed out, lost its token and registered again.
  const { deviceId } = await phone.get(AuthSession, '/auth/session');
  await phone.call('POST', `/auth/devices/${deviceId}/unlink`);
  phone.forget();
  await phone.register();
  expect((await login(phone, 'guess@example.com')).status).toBe(200);
  // After 16 minutes the lock is over for the stranger as well.
  await moveClock(16 * 60_000);
  expect((await login(stranger, 'guess@example.com')).status).toBe(200);
});

test('an account has five devices, until one of them is signed out', async () => {
  const phones = await Promise.all([1, 2, 3, 4, 5, 6].map((number) => newDevice(`household-${number}`)));
  const [first, sixth] = [phones[0]!, phones[5]!];
  await signUp(first, 'household@example.com');
  for (const phone of phones.slice(1, 5)) await phone.session(login(phone, 'household@example.com'));
  const code = await linkCodeOf(sixth);
  const claim = () => first.call('POST', '/auth/link/claim', { code });
  // The limit holds for both ways in. The refused claim leaves the code valid, so it works as soon
  // as there is room.
  expect((await login(sixth, 'household@example.com')).code).toBe('device_limit');
  expect((await claim()).code).toBe('device_limit');
  const { devices } = await first.get(LinkedDevicesRes, '/auth/devices');
  await first.call('POST', `/auth/devices/${devices.find(({ current }) => !current)!.id}/unlink`);
  expect((await claim()).status).toBe(204);
});

test('a deleted account leaves nothing, and its other devices are told', async () => {
  const [phone, tv] = [await newDevice('leaving-phone'), await newDevice('leaving-tv')];
  const email = 'leaving@example.com';
  const { userId } = await signUp(phone, email);
  await tv.session(login(tv, email));
  await phone.call('POST', '/follows', { entityType: 'team', entityRef: 'f1.z', label: 'Gone' });
  const { db } = inside();
  const tables = db.prepare<[], string>(`select name from sqlite_schema where type = 'table'`).pluck().all();
  // Searches the rows of each table for the user's id, whatever the column, so a table added later
  // is covered without a change here.
  const tablesThatNameThem = () =>
    tables.filter((table) => JSON.stringify(db.prepare(`select * from ${table}`).all()).includes(userId!));
  // Shows that the search does find the account while it exists; without this, the empty result at
  // the end would prove little.
  expect(tablesThatNameThem()).toContain('follows');
  const remove = (password: string) => phone.call('POST', '/auth/account/delete', { password });
  expect((await remove('wrong')).code).toBe('invalid_credentials');
  // The phone gets a guest's session in the answer and can go on, while the television's session
  // is revoked.
  expect(await phone.session(remove('long enough'))).toMatchObject({ userId: null, email: null });
  expect((await tv.call('GET', '/follows')).code).toBe('session_revoked');
  expect(tablesThatNameThem()).toEqual([]);
});

test('a password changes only for those who know it', async () => {
  const phone = await newDevice('password-phone');
  const email = 'password@example.com';
  await signUp(phone, email);
  const change = (currentPassword: string) =>
    phone.call('POST', '/auth/password/change', { currentPassword, newPassword: 'longer still' });
  expect((await change('guessed it')).code).toBe('invalid_credentials');
  // The refused change must have had no effect: the new password doesn't work yet.
  expect((await login(phone, email, 'longer still')).code).toBe('invalid_credentials');
  expect((await change('long enough')).status).toBe(204);
  expect((await login(phone, email, 'longer still')).status).toBe(200);
});
