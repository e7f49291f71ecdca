import { deviceKind } from './device';

/** Runs work while no other tab of this device runs work of the same name. */
export function withLock<Result>(name: string, work: () => Promise<Result>): Promise<Result> {
  // Browsers offer locks only over https and on localhost; elsewhere one tab at a time has to do.
  return navigator.locks ? navigator.locks.request(`tesk.${deviceKind}.${name}`, work) : work();
}
