/*
 * Tests in which order waiting lists are read and that a queue keeps its limit. In the first part
 * each job notes its name when its turn comes, so the order can be compared afterwards.
 */
import { expect, test } from 'vitest';
import { createListOrder, type ListTicket } from './listOrder';
import { createQueue } from './queue';

const ticket = (name: string, owner: string, bytes = 1, isAwaited = false) => ({
  name,
  owner,
  bytes,
  isAwaited,
});

test.each([
  {
    name: 'one that a device is waiting for goes before all others',
    waiting: [ticket('a', 'ann'), ticket('b', 'ben', 9, true)],
    order: ['b', 'a'],
  },
  {
    name: 'owners take turns',
    waiting: [
      ticket('a1', 'ann'),
      ticket('a2', 'ann'),
      ticket('a3', 'ann'),
      ticket('b1', 'ben'),
      ticket('b2', 'ben'),
    ],
    order: ['a1', 'b1', 'a2', 'b2', 'a3'],
  },
  {
    name: 'small ones go before large ones, and equal ones as they came',
    waiting: [ticket('a', 'ann', 9), ticket('b', 'ben', 2), ticket('c', 'cem', 2)],
    order: ['b', 'c', 'a'],
  },
])('$name', async ({ waiting, order }) => {
  const inTurn = createQueue<ListTicket>(1, createListOrder());
  const read: string[] = [];
  let begin = () => {};
  const begun = new Promise<void>((resolve) => {
    begin = resolve;
  });
  // Holds the single place until begin is called. By then all the others are waiting, so the order
  // alone decides who is next, not who came while the place was free.
  const first = inTurn(() => begun, ticket('first', 'zoe'));
  const all = waiting.map((each) => inTurn(async () => void read.push(each.name), each));
  begin();
  await Promise.all([first, ...all]);
  expect(read).toEqual(order);
});

test('a queue goes on after a failure, with no more at once than it may', async () => {
  const inTurn = createQueue(2);
  let [running, most] = [0, 0];
  const job = async () => {
    // Counted before the first await, so two jobs that overlap are seen as 2. All five fail, and
    // the queue still has to get to the last.
    most = Math.max(most, ++running);
    await new Promise(setImmediate);
    running--;
    throw new Error('failed');
  };
  const results = await Promise.allSettled(Array.from({ length: 5 }, () => inTurn(job)));
  expect(results.map(({ status }) => status)).toEqual(Array(5).fill('rejected'));
  expect(most).toBe(2);
});
