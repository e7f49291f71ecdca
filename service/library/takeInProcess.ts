/*
 * Hands `workBeside` to `doJobs` as soon as it is loaded.
 */
import { doJobs } from './beside';
import { workBeside } from './takeIn';

doJobs(workBeside);
