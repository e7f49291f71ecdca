import type { PreferencesDto } from '@/api/contracts/userData';
import { ApiRequestError } from '@/api/http';
import { messageKeyOf } from '@/app/messageKeyOf';

type AdultMode = PreferencesDto['adultMode'];

export const PIN_LENGTH = 4;

const STRICTNESS: Record<AdultMode, number> = { open: 0, pin: 1, hidden: 2 };

/** A mode that shows more needs the PIN. */
export const needsPin = (from: AdultMode, to: AdultMode) => STRICTNESS[to] < STRICTNESS[from];

export const onlyPinDigits = (text: string) => text.replace(/\D/g, '').slice(0, PIN_LENGTH);

/** What is wrong with a new PIN, before anything is sent. */
export function newPinProblem(pin: string, repeated: string): string | null {
  if (pin.length !== PIN_LENGTH) return 'settings.pinInvalid';
  return pin === repeated ? null : 'settings.pinMismatch';
}

/** Why the service didn't take a PIN: after too many tries it refuses the right one as well. */
export const pinFailure = (error: unknown, incorrectKey = 'settings.pinIncorrect') =>
  error instanceof ApiRequestError && error.code === 'pin_incorrect' ? incorrectKey : messageKeyOf(error);
