import type { AuthSession } from '@/api/contracts/auth';

/** Whom everything cached on the device belongs to: `user:<id>`, or `device:<id>` before anybody signed in. */
export type OwnerScope = string;

export function queryOwnerScope(session: AuthSession | null): OwnerScope | null {
  if (!session) return null;
  return session.userId ? `user:${session.userId}` : `device:${session.deviceId}`;
}
