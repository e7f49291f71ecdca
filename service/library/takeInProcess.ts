import { type TakeInJob, takeIn } from './takeIn';

/** Runs beside the service, which goes on answering while a large list is parsed and stored. */
process.once('message', (job: TakeInJob) => {
  void takeIn(job, (report) => process.send!(report)).finally(() => process.disconnect());
});
