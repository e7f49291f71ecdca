import type { FastifyRequest } from 'fastify';
import type { ChangedFrame } from '../src/api/contracts/socket';
import type { Service } from './service';

/** The same person's other devices show at once what this one has changed. */
export function tellOtherDevices(
  { push }: Service,
  { owner, session }: Pick<FastifyRequest, 'owner' | 'session'>,
  what: ChangedFrame['what'],
) {
  const frame: ChangedFrame = { t: 'changed', what };
  push({ owner, exceptDevice: session.deviceId }, frame);
}
