import type { Order } from './messages';
import { serveStreams } from './streamHost';

/** Reading, mending and decoding happen here, so that the page's keys answer at once. */
const take = serveStreams((report, transfer = []) => self.postMessage(report, { transfer }));

self.onmessage = ({ data }: MessageEvent<Order>) => take(data);

void import('../reading/film'); // before it is needed: the first film should start as fast as the next
