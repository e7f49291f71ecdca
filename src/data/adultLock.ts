import { create } from 'zustand';
import { api } from '@/api/api';
import { unlockAdultGate } from '@/app/adultGate';
import { adultAccess } from './adult';
import { onlyPinDigits, PIN_LENGTH, pinFailure } from './adultMode';

type AdultLock = {
  /** Happens once the PIN has been given. Null while nobody is asked for it. */
  awaitsPin: (() => void) | null;
  digits: string;
  /** The service is asked whether they are right. */
  isBusy: boolean;
  /** A text key: why the last ones weren't taken. */
  errorKey: string | null;
};

const NOT_ASKING: AdultLock = { awaitsPin: null, digits: '', isBusy: false, errorKey: null };

/** What the sheet that asks for the PIN shows. Each interface has one, open while `awaitsPin` is set. */
export const useAdultLock = create<AdultLock>(() => NOT_ASKING);

/** Does what somebody chose, for adult content after the PIN. Where that is hidden, nothing opens or asks. */
export function pastTheLock(isAdult: boolean, action: () => void) {
  const access = isAdult ? adultAccess() : 'open';
  if (access === 'open') action();
  if (access === 'locked') useAdultLock.setState({ ...NOT_ASKING, awaitsPin: action });
}

export function typePin(text: string) {
  if (useAdultLock.getState().isBusy) return;
  useAdultLock.setState({ digits: onlyPinDigits(text), errorKey: null });
}

/** Unlocks adult content for this run of the app. Too few digits aren't sent. */
export async function checkPin() {
  const { digits, isBusy } = useAdultLock.getState();
  if (isBusy || digits.length < PIN_LENGTH) return;
  useAdultLock.setState({ isBusy: true });
  const asked = useAdultLock.getState();
  const errorKey = await api.userSync.verifyPin(digits).then(
    () => null,
    (error) => pinFailure(error, 'adult.pinIncorrect'),
  );
  if (useAdultLock.getState() !== asked) return; // cancelled: an answer belongs to the sheet that asked
  if (errorKey) return useAdultLock.setState({ digits: '', isBusy: false, errorKey });
  cancelPin();
  unlockAdultGate();
  asked.awaitsPin?.();
}

export const cancelPin = () => useAdultLock.setState(NOT_ASKING);
