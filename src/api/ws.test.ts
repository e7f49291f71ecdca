import { afterEach, beforeEach, expect, test, vi } from 'vitest';

vi.mock('./http', () => {
  const listeners = new Set<() => void>();
  let token: string | null = 'first';
  return {
    getToken: async () => token,
    getApiBase: async () => 'HTTP://tv.example:4100/api/v1',
    onTokenChange: (listener: () => void) => {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
    changeToken: (next: string | null) => {
      token = next;
      for (const listener of listeners) listener();
    },
  };
});
const { changeToken } = (await import('./http')) as unknown as {
  changeToken: (token: string | null) => void;
};
const { isWsLinked, setSportsLiveWanted, startWsClient } = await import('./ws');

class FakeSocket {
  static OPEN = 1;
  static all: FakeSocket[] = [];
  readyState = 0;
  sent: string[] = [];
  onopen = () => {};
  onclose = () => {};
  onmessage = (_event: { data: string }) => {};
  constructor(readonly url: string) {
    FakeSocket.all.push(this);
  }
  send(text: string) {
    this.sent.push(text);
  }
  close() {
    this.readyState = 3;
  }
  open() {
    this.readyState = 1;
    this.onopen();
  }
  say = (frame: object) => this.onmessage({ data: JSON.stringify(frame) });
}
const last = () => FakeSocket.all.at(-1)!;
const settle = () => vi.advanceTimersByTimeAsync(0);

let visibility: DocumentVisibilityState;
function show(state: DocumentVisibilityState) {
  visibility = state;
  document.dispatchEvent(new Event('visibilitychange'));
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('WebSocket', FakeSocket);
  vi.spyOn(Math, 'random').mockReturnValue(0.5);
  vi.spyOn(document, 'visibilityState', 'get').mockImplementation(() => visibility);
  visibility = 'visible';
  FakeSocket.all = [];
});
afterEach(() => void vi.useRealTimers());

test('a socket is opened, says who it is, and subscribes to what is wanted', async () => {
  const onScore = vi.fn();
  const release = startWsClient({ onScore });
  setSportsLiveWanted(true);
  await settle();
  last().open();
  last().say({ t: 'authok' });
  expect(last().url).toBe('ws://tv.example:4100/ws');
  expect(last().sent.map((text) => JSON.parse(text))).toEqual([
    { t: 'auth', token: 'first' },
    { t: 'sub', topic: 'user' },
    { t: 'sub', topic: 'sports:live' },
  ]);
  last().say({ t: 'score', fixture: { id: 'incomplete' } });
  expect(onScore).not.toHaveBeenCalled();
  setSportsLiveWanted(false);
  release();
  release();
  expect(isWsLinked()).toBe(false);
});

test('each failure waits longer, until the service accepts the session again', async () => {
  const release = startWsClient({});
  await settle();
  for (const delayMs of [1000, 2000, 4000, 8000]) {
    const count = FakeSocket.all.length;
    last().onclose();
    await vi.advanceTimersByTimeAsync(delayMs - 1);
    expect(FakeSocket.all.length).toBe(count);
    await vi.advanceTimersByTimeAsync(1);
    expect(FakeSocket.all.length).toBe(count + 1);
  }
  last().say({ t: 'authok' });
  last().onclose();
  await vi.advanceTimersByTimeAsync(1000);
  expect(FakeSocket.all.length).toBe(6);
  release();
});

test('in the background there is neither socket nor timer; another token starts anew', async () => {
  const release = startWsClient({});
  await settle();
  const first = last();
  show('hidden');
  expect([first.readyState, isWsLinked(), vi.getTimerCount()]).toEqual([3, false, 0]);
  show('visible');
  await settle();
  expect(FakeSocket.all.length).toBe(2);
  first.onclose(); // late, and of no interest
  changeToken('second');
  await settle();
  last().open();
  expect(last().sent).toEqual(['{"t":"auth","token":"second"}']);
  release();
  expect(vi.getTimerCount()).toBe(0);
});
