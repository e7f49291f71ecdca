import { create } from 'zustand';
import { api } from '@/api/api';
import type { AuthSession, DeviceRegisterReq } from '@/api/contracts/auth';
import { ApiRequestError, getToken, rereadToken, setToken } from '@/api/http';
import { i18n } from '@/i18n/i18n';
import { deviceIdentity } from '@/native/deviceIdentity';
import { getSecret, setSecret } from '@/native/protectedStore';
import { setActivePlaylistId } from './activePlaylist';
import { relockAdultGate } from './adultGate';
import { messageKeyOf } from './messageKeyOf';
import { queryOwnerScope } from './ownerScope';
import { queryClient } from './queryClient';

export type AuthState = {
  /** The interface shows while there is one. */
  session: AuthSession | null;
  /** `ready` once the service has confirmed the session. */
  status: 'idle' | 'loading' | 'ready' | 'error';
  /** A text key: why it hasn't yet. It stays while the device tries again. */
  errorKey: string | null;
  /** Signed out by its owner from another device, which nobody here has been told yet. */
  isRemoved: boolean;
};

export const useAuthStore = create<AuthState>(() => ({
  session: null,
  status: 'idle',
  errorKey: null,
  isRemoved: false,
}));

/** A guest isn't. */
export const useIsSignedIn = () => useAuthStore(({ session }) => !!session?.userId);

/**
 * Registers the device, unless that is done or on its way. A failure ends in `error`, and the session of the last
 * start serves until the next try.
 */
export async function ensureSession(): Promise<void> {
  const { status } = useAuthStore.getState();
  if (status === 'loading' || status === 'ready') return;
  useAuthStore.setState({ status: 'loading' });
  await inTurn(registerDevice);
}

/** Takes over the answer of a sign-in. For the same owner the interface stays as it is. */
export const applySession = (session: AuthSession) => inTurn(() => replaceSession(session));

/** Fails, and changes nothing, when the service can't be told. */
export const signOut = () =>
  inTurn(async () => {
    const { session } = useAuthStore.getState();
    if (session?.userId) await api.auth.unlinkDevice(session.deviceId);
    await startOver();
  });

/** The service has ended the session. Once another change has replaced it, there is nothing left to do. */
export async function dropRevokedSession(): Promise<void> {
  const { session } = useAuthStore.getState();
  await inTurn(async () => {
    if (!session || session !== useAuthStore.getState().session) return;
    const other = (await rereadToken()) ? await api.auth.session().catch(() => null) : null;
    if (other) return replaceSession(other);
    useAuthStore.setState({ isRemoved: session.userId !== null });
    await startOver();
  });
}

export const deleteAccount = (password: string) =>
  inTurn(async () => replaceSession(await api.auth.deleteAccount(password)));

/** The account has one from now on. */
export const notePassword = () =>
  useAuthStore.setState(({ session }) => ({ session: session && { ...session, hasPassword: true } }));

let lastChange: Promise<unknown> = Promise.resolve();

function inTurn(change: () => Promise<void>): Promise<void> {
  const done = lastChange.then(change);
  lastChange = done.catch(() => {}); // its caller hears of the failure
  return done;
}

async function registerDevice() {
  try {
    const device = { ...(await deviceIdentity()), locale: i18n.language };
    const hadToken = (await getToken()) !== null;
    const patienceMs = hadToken ? STORED_PATIENCE_MS : PATIENCE_MS;
    const session = await askForSession(device, patienceMs).catch(async (error) => {
      if (!hadToken || !(error instanceof ApiRequestError && error.status === 401)) throw error;
      useAuthStore.setState({ session: null, isRemoved: error.code === 'session_revoked' });
      // What the former session owned is not for the next one.
      setActivePlaylistId(null);
      await setToken(null);
      return askForSession(device, PATIENCE_MS);
    });
    await replaceSession(session);
  } catch (error) {
    const session = useAuthStore.getState().session ?? (await lastSession().catch(() => null));
    // Only the browser's storage fails like this.
    const errorKey = error instanceof DOMException ? 'errors.storage' : messageKeyOf(error);
    useAuthStore.setState({ session, status: 'error', errorKey });
  }
}

/** Some networks swallow a question, and browsers wait minutes for its answer. */
const PATIENCE_MS = 5000;
/** Until then the screen is empty, and what was there the last time could show. */
const STORED_PATIENCE_MS = 1500;

/** Ended by the next one, and by any other session. */
let question = new AbortController();

/** Fails when no answer comes in time. One that comes later still counts. */
async function askForSession(device: DeviceRegisterReq, patienceMs: number): Promise<AuthSession> {
  question.abort();
  question = new AbortController();
  const { signal } = question;
  const answer = api.auth.device(device, { signal });
  const patience = new Promise<never>((_, reject) =>
    setTimeout(reject, patienceMs, new Error('No answer in time')),
  );
  try {
    return await Promise.race([answer, patience]);
  } catch (error) {
    const takeLate = (session: AuthSession) =>
      inTurn(async () => {
        if (!signal.aborted) await replaceSession(session);
      });
    answer.then(takeLate).catch(() => {}); // the next try tells what is wrong
    throw error;
  }
}

const LAST_KEY = 'tesk.auth.session';

/** What the device has stored belongs to it. */
async function lastSession(): Promise<AuthSession | null> {
  const session: AuthSession | null = JSON.parse((await getSecret(LAST_KEY)) ?? 'null');
  return session?.token === (await getToken()) ? session : null;
}

async function replaceSession(session: AuthSession) {
  question.abort();
  const former = useAuthStore.getState().session;
  const isOther = queryOwnerScope(former) !== queryOwnerScope(session);
  try {
    // Takes the former owner's interface down before anything of the next one is there.
    if (isOther && former) useAuthStore.setState({ session: null, status: 'loading', errorKey: null });
    await setToken(session.token);
    if (isOther) forgetOwner();
    if (isOther && former) setActivePlaylistId(null);
    useAuthStore.setState({ session, status: 'ready', errorKey: null });
    await setSecret(LAST_KEY, JSON.stringify(session)).catch(() => {}); // then a start needs the service
  } catch (error) {
    useAuthStore.setState({ session: null, status: 'error', errorKey: messageKeyOf(error) });
    throw error;
  }
}

async function startOver() {
  useAuthStore.setState({ session: null, status: 'loading', errorKey: null });
  forgetOwner();
  setActivePlaylistId(null);
  await setToken(null).catch(() => {}); // in memory it is gone, and the service refuses the stored one
  await registerDevice();
}

function forgetOwner() {
  queryClient.clear();
  relockAdultGate();
}
