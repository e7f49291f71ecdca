import sharp from 'sharp';
import { doJobs } from './beside';
import { type Picture, shrink } from './shrink';

sharp.concurrency(1); // or a bad drawing would take every core of the machine

doJobs((picture: Picture) => shrink(picture).catch(() => null));
