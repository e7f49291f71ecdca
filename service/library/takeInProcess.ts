import { type BesideJob, workBeside } from './takeIn';

/** Runs beside the service, which goes on answering while a large list is stored or removed. */
process.once('message', (job: BesideJob) => {
  void workBeside(job).then((report) => process.send!(report, () => process.disconnect()));
});

/** Also when the service was killed: the next one starts its own. */
process.once('disconnect', () => process.exit());
