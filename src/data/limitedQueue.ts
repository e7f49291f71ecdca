/** Runs at most `limit` jobs at a time, in order. A job that fails makes room like any other. */
export class LimitedQueue<Job> {
  private waiting: Job[] = [];
  private running = 0;

  constructor(
    private readonly limit: number,
    private readonly run: (job: Job) => Promise<unknown>,
  ) {}

  add(job: Job) {
    this.waiting.push(job);
    this.pump();
  }

  /** These go before all that waits, in their own order. */
  addFirst(jobs: readonly Job[]) {
    this.waiting.unshift(...jobs);
    this.pump();
  }

  /** Takes a job back that has not begun; false when it has, or was never here. */
  take(job: Job): boolean {
    const at = this.waiting.indexOf(job);
    if (at >= 0) this.waiting.splice(at, 1);
    return at >= 0;
  }

  /** Takes back everything that has not begun. */
  takeAll(): Job[] {
    return this.waiting.splice(0);
  }

  private pump() {
    while (this.running < this.limit && this.waiting.length > 0) {
      this.running += 1;
      const ended = () => {
        this.running -= 1;
        this.pump();
      };
      this.run(this.waiting.shift()!).then(ended, ended);
    }
  }
}
