/*
 * Works through the jobs that doJobs receives, supplying factsOfTitle for each.
 */
import { doJobs } from './library/beside';
import { type BesideJob, workBeside } from './library/takeIn';
import { factsOfTitle } from './sample/titleFacts';

doJobs((job: BesideJob) => workBeside(job, factsOfTitle));
