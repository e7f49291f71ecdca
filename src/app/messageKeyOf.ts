import { ApiRequestError } from '@/api/http';

/** The text key that tells a person what went wrong. */
export const messageKeyOf = (error: unknown): string =>
  error instanceof ApiRequestError ? error.messageKey : 'errors.network';
