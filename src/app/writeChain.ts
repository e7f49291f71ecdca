import { withLock } from '@/native/locks';

/** Writes of one name run one after the other, in the order of the calls and over all open tabs. */
export function createWriteChain(name: string) {
  let last: Promise<unknown> = Promise.resolve();
  return <Result>(write: () => Promise<Result>): Promise<Result> => {
    const done = last.then(() => withLock(name, write));
    last = done.catch(() => {}); // its caller hears of the failure
    return done;
  };
}
