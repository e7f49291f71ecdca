import type { FromWorker, ToWorker } from './messages';
import { serveStreams } from './streamHost';

/** Reading, mending and decoding happen here, so that the page's keys answer at once. */
const take = serveStreams((message: FromWorker, transfer = []) => self.postMessage(message, { transfer }));

self.onmessage = ({ data }: MessageEvent<ToWorker>) => take(data);

void import('../reading/film'); // before it is needed: the first film should start as fast as the next
