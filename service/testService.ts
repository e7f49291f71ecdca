/*
 * Starts a real service for a test file and gives out devices that talk to it over HTTP and
 * WebSocket. The service comes up on a free port with a temporary data directory before the tests,
 * and both go after them. A device keeps its session token in a closure: registering or signing up
 * sets it, and later calls send it along.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll } from 'vitest';
import WebSocket from 'ws';
import type { z } from 'zod';
import { AuthSession, RegisterStartRes } from '../src/api/contracts/auth';
import { PlaylistDto } from '../src/api/contracts/playlists';
import { lastMailedCode } from './lastMailedCode';
import { startServer } from './server';
import type { SourceKeys } from './sources/keys';

/**
 * The fields of an error are lifted to the top, so a test can match `code` without digging in the
 * body.
 */
type Answer = { status: number; code?: string; message?: string; body: unknown };

/** Talks to a service as one device. */
export function createDevice(url: string, deviceKey: string) {
  let token: string | undefined;
  const call = async (method: string, path: string, body?: object): Promise<Answer> => {
    const response = await fetch(`${url}/api/v1${path}`, {
      method,
      headers: {
        ...(token && { Authorization: `Bearer ${token}` }),
        ...(body && { 'Content-Type': 'application/json' }),
      },
      body: body && JSON.stringify(body),
    });
    const text = await response.text();
    // An answer without a body, such as a 204, stays an empty string, since JSON.parse would throw
    // on it. Text that is not JSON does throw.
    const answer = text && JSON.parse(text);
    return { status: response.status, ...answer?.error, body: answer };
  };
  /** The answer, which has to be what its contract says. */
  const get = async <Contract extends z.ZodType>(
    contract: Contract,
    path: string,
  ): Promise<z.infer<Contract>> => contract.parse((await call('GET', path)).body);
  /** Goes on with the session that an answer holds. */
  const session = async (answer: Promise<Answer>) => {
    // Parsing comes first, so an answer that is no session throws and the token stays as it was.
    const parsed = AuthSession.parse((await answer).body);
    token = parsed.token;
    return parsed;
  };
  const register = () => session(call('POST', '/auth/device', { deviceKey, platform: 'androidtv' }));
  // The assertion only quiets the type check: with no playlists this gives undefined.
  const firstPlaylist = async () => (await get(PlaylistDto.array(), '/playlists'))[0]!;
  /** A socket that is let in, and what it has been told since. */
  const listen = async (...topics: string[]) => {
    // Replacing the first 'http' turns http into ws, and https into wss.
    const socket = new WebSocket(`${url.replace('http', 'ws')}/ws`);
    const frames: Record<string, unknown>[] = [];
    const closed = new Promise<void>((resolve) => socket.on('close', resolve));
    await new Promise((resolve) => socket.on('open', resolve));
    socket.send(JSON.stringify({ t: 'auth', token }));
    // The first message is waited for and not recorded. Frames are collected from then on, in the
    // same array that the caller holds, so it goes on growing after the return.
    await new Promise((resolve) => socket.once('message', resolve));
    socket.on('message', (data) => frames.push(JSON.parse(String(data))));
    for (const topic of topics) socket.send(JSON.stringify({ t: 'sub', topic }));
    return { frames, closed };
  };
  // Only this side drops the token; the service is not told, and its session stays.
  const forget = () => {
    token = undefined;
  };
  return { call, get, session, register, firstPlaylist, listen, forget };
}

export type TestDevice = ReturnType<typeof createDevice>;

/** A service of its own for the tests of one file. */
export function testService(sample: 'small' | 'off', sourceKeys?: () => SourceKeys) {
  // Both are set in beforeAll, so what is returned below reads them through functions. Calling one
  // while a test file loads would be too early.
  let dataDir: string;
  let server: Awaited<ReturnType<typeof startServer>>;
  beforeAll(async () => {
    dataDir = mkdtempSync(join(tmpdir(), 'service-'));
    server = await startServer({
      dataDir,
      port: 0,
      appDir: 'none',
      sample,
      sourceKeys: sourceKeys?.(),
      forTests: true,
    });
  });
  afterAll(async () => {
    // The server closes before its directory is removed, as it may still be using the files there.
    await server.close();
    rmSync(dataDir, { recursive: true, force: true });
  });

  return {
    url: () => server.url,
    dataDir: () => dataDir,
    /** The service itself, to put obstacles in its way. */
    inside: () => server.service,
    now: () => server.service.now(),
    // The path lies outside /api/v1, so this does not go through a device. Moves add up: twice
    // 60000 puts the clock two minutes ahead.
    moveClock: (moveMs: number) =>
      fetch(`${server.url}/test/clock`, {
        method: 'POST',
        headers: { 'Content-Type': 'application/json' },
        body: JSON.stringify({ moveMs }),
      }),
    // Comes back registered, so its calls carry a session from the start.
    async newDevice(deviceKey: string) {
      const device = createDevice(server.url, deviceKey);
      await device.register();
      return device;
    },
    mailedCode: () => lastMailedCode(dataDir),
    async signUp(device: TestDevice, email: string) {
      const { body } = await device.call('POST', '/auth/register/start', { email, password: 'long enough' });
      // Throws if the start was refused, before an older code could be taken from the mail. The
      // code is read only after the start has been answered, and the session from the verification
      // then replaces the device's own.
      RegisterStartRes.parse(body);
      return device.session(
        device.call('POST', '/auth/register/verify', { email, code: lastMailedCode(dataDir) }),
      );
    },
  };
}
