/**
 * Makes a queue: a job starts when one before has ended, however it ended. `pick` says which of the tickets
 * that wait is next; without it, they go in their order.
 */
export function createQueue<Ticket = void>(
  atOnce = 1,
  pick: (waiting: readonly Ticket[]) => number = () => 0,
) {
  const waiting: { ticket: Ticket; start: () => void }[] = [];
  let running = 0;
  const startNext = () => {
    if (running === atOnce || waiting.length === 0) return;
    running++;
    const [next] = waiting.splice(pick(waiting.map(({ ticket }) => ticket)), 1);
    next!.start();
  };
  return async <Result>(job: () => Promise<Result>, ticket: Ticket): Promise<Result> => {
    await new Promise<void>((start) => {
      waiting.push({ ticket, start });
      startNext();
    });
    try {
      return await job();
    } finally {
      running--;
      startNext();
    }
  };
}
