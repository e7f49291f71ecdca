import type { ZodType } from 'zod';
import { Failure } from './failure';

/**
 * What a request sent, as its contract says; anything else is refused. The contract is made once, outside the
 * route: that takes ten times as long as the check.
 */
export function check<Value>(contract: ZodType<Value>, value: unknown): Value {
  const { data, error } = contract.safeParse(value);
  if (!error) return data;
  throw new Failure(
    400,
    'validation_error',
    'errors.validation',
    error.issues.map(({ path, message }) => ({ path: path.join('.'), message })),
  );
}
