import type { Order } from './messages';
import { serveStreams } from './streamHost';

/** Reading, mending and decoding happen here, so that the page's keys answer at once. */
const take = serveStreams((report, transfer = []) => self.postMessage(report, { transfer }));

self.onmessage = ({ data }: MessageEvent<Order>) => take(data);
