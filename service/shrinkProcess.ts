import sharp from 'sharp';
import { doJobs } from './library/beside';
import { type Picture, shrink } from './library/shrink';

sharp.concurrency(1); // or a bad drawing would take every core of the machine

doJobs((picture: Picture) => shrink(picture).catch(() => null));
