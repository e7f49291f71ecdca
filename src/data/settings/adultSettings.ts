import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { api } from '@/api/api';
import type { PreferencesDto } from '@/api/contracts/userData';
import { useAttempt } from '@/app/useAttempt';
import { needsPin, newPinProblem, onlyPinDigits, pinFailure } from '@/data/adultMode';
import { changePin } from '@/data/preferences';
import type { usePreferencesEditor } from './usePreferencesEditor';

type AdultMode = PreferencesDto['adultMode'];

const MODE_TEXTS: Record<AdultMode, string> = {
  open: 'settings.adultOpen',
  hidden: 'settings.adultHidden',
  pin: 'settings.adultPin',
};

/**
 * What becomes of adult content. `wanted` is a mode that waits for the PIN: `useModeGate` asks for it, or
 * `usePinChange` for the first one.
 */
export function useAdultMode({ preferences, save }: ReturnType<typeof usePreferencesEditor>) {
  const { t } = useTranslation();
  const [wanted, setWanted] = useState<AdultMode | null>(null);
  const mode = preferences?.adultMode;
  const hasPin = preferences?.hasPin !== false;
  const needsFirstPin = wanted !== null && !hasPin;
  const saveWanted = async () => wanted !== null && (await save(() => ({ adultMode: wanted })));
  return {
    options: (Object.keys(MODE_TEXTS) as AdultMode[]).map((value) => ({
      value,
      label: t(MODE_TEXTS[value]),
    })),
    choose: (next: AdultMode) => {
      const isLocked = !!mode && needsPin(mode, next);
      setWanted(isLocked ? next : null);
      if (!isLocked && next !== mode) void save(() => ({ adultMode: next }));
    },
    wanted,
    hasPin,
    needsFirstPin,
    leaveGate: () => setWanted(null),
    saveWanted,
    /** Whoever has just chosen the first PIN isn't asked for it. */
    onPinChanged: () => {
      if (!needsFirstPin) return;
      setWanted(null);
      void saveWanted();
    },
  };
}

/** Asks for the PIN before more is shown. It is over once the new mode is saved. */
export function useModeGate(mode: AdultMode, saveMode: () => Promise<boolean>, onDone: () => void) {
  const { t } = useTranslation();
  const [pin, setPin] = useState('');
  const { isBusy, errorKey, attempt } = useAttempt(pinFailure);
  const isOpen = useIsOpen();
  const verify = () =>
    attempt(async () => {
      await api.userSync.verifyPin(pin);
      if (!isOpen.current) return; // it was given up meanwhile
      if (await saveMode()) onDone();
    });
  return {
    question: t('settings.adultVerifyTo', { mode: t(MODE_TEXTS[mode]) }),
    pin,
    typePin: (typed: string) => setPin(onlyPinDigits(typed)),
    isBusy,
    errorKey,
    verify,
  };
}

/** For answers that come when the form has been given up. */
function useIsOpen() {
  const isOpen = useRef(false);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);
  return isOpen;
}

const NO_PINS = { current: '', next: '', repeated: '' };

/** A new PIN, or the first one. */
export function usePinChange(hasPin: boolean, onChanged?: () => void) {
  const [pins, setPins] = useState(NO_PINS);
  const [isSaved, setSaved] = useState(false);
  const [isFirst] = useState(!hasPin);
  const isOpen = useIsOpen();
  const { isBusy, errorKey, attempt, refuse } = useAttempt(pinFailure);
  const change = () => {
    const problem = newPinProblem(pins.next, pins.repeated);
    setSaved(false);
    if (problem) return refuse(problem);
    void attempt(async () => {
      await changePin(pins.current, pins.next);
      setPins(NO_PINS);
      setSaved(true);
      if (isOpen.current) onChanged?.();
    });
  };
  return {
    pins,
    type: (name: keyof typeof NO_PINS, typed: string) => {
      setPins((known) => ({ ...known, [name]: onlyPinDigits(typed) }));
      if (name === 'next') setSaved(false);
    },
    isFirst,
    // A first PIN is the current one from the next on: nothing moves under the word that it is saved.
    asksCurrent: hasPin && !(isFirst && isSaved),
    isSaved,
    isBusy,
    errorKey,
    change,
  };
}
