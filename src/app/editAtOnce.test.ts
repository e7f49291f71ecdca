import { afterEach, expect, test } from 'vitest';
import { editAtOnce } from './editAtOnce';
import { queryClient } from './queryClient';
import { useAuthStore } from './session';

const KEY = ['rows'];
const rows = () => queryClient.getQueryData<string[]>(KEY);
const signIn = (userId: string) =>
  useAuthStore.setState({ session: { token: 't', deviceId: 'd', userId, email: null }, status: 'ready' });

/** An edit whose answer the test gives. */
function add(row: string) {
  let answer: (accepted: boolean) => void = () => {};
  const send = () =>
    new Promise<void>((resolve, reject) => {
      answer = (accepted) => (accepted ? resolve() : reject(new Error('refused')));
    });
  const done = editAtOnce<string[]>(KEY, { empty: [], change: (all) => [...all, row], send }).catch(() => {});
  const end = (accepted: boolean) => {
    answer(accepted);
    return done;
  };
  return { accept: () => end(true), refuse: () => end(false) };
}

afterEach(() => queryClient.clear());

test('an edit shows at once, and one that fails is taken back alone', async () => {
  signIn('me');
  queryClient.setQueryData(KEY, ['old']);
  const [first, second, third] = [add('1'), add('2'), add('3')];
  expect(rows()).toEqual(['old', '1', '2', '3']);
  await second.refuse();
  expect(rows()).toEqual(['old', '1', '3']);
  await first.accept();
  await third.refuse();
  expect(rows()).toEqual(['old', '1']);
});

test('without a list to go back to, a failed edit leaves none', async () => {
  signIn('me');
  await add('1').refuse();
  expect(rows()).toBeUndefined();
});

test('a failure that comes after a change of owner brings nothing of the former one back', async () => {
  signIn('me');
  queryClient.setQueryData(KEY, ['mine']);
  const edit = add('also mine');
  queryClient.clear();
  signIn('you');
  queryClient.setQueryData(KEY, ['yours']);
  await edit.refuse();
  expect(rows()).toEqual(['yours']);
});
