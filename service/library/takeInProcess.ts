import { type ClearJob, clear, type TakeInJob, takeIn } from './takeIn';

/** Runs beside the service, which goes on answering while a large list is stored or removed. */
process.once('message', (job: TakeInJob | ClearJob) => {
  const done = 'removedIds' in job ? clear(job) : takeIn(job, (report) => process.send!(report));
  void done.finally(() => process.disconnect());
});

/** Also when the service was killed: the next one starts its own. */
process.once('disconnect', () => process.exit());
