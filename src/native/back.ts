import { useEffect } from 'react';
import { platform } from './device';
import { editedField } from './focus/editedField';
import { createKeyListeners } from './focus/keyListeners';
import { focusEngine } from './focus/screenFocus';

/** True when Back has done its work here. */
type BackListener = () => boolean;

const listeners = createKeyListeners<BackListener>();

/** Asked before those that came earlier, unless a modal lies over the component. */
export function useHardwareBack(listener: BackListener) {
  listeners.useListener(listener);
  useBackStep();
}

/** Stands in whatever Back closes as long as it is drawn. */
export function ClosedByBack({ close }: { close: () => void }) {
  useHardwareBack(() => {
    close();
    return true;
  });
  return null;
}

function goBack(): boolean {
  const field = platform.isTV && editedField(); // a phone has closed its keyboard before
  if (field) {
    field.blur();
    return true;
  }
  const modal = focusEngine.topModal();
  const isUsed = listeners
    .inFront()
    .reverse()
    .some(({ listener }) => listener());
  if (!isUsed) modal?.close?.();
  return isUsed || modal !== null;
}

/** Some televisions send the key and go back in the history as well. */
const SAME_PRESS_MS = 500;
let lastKey = { atMs: Number.NEGATIVE_INFINITY, isUsed: false };

/** For the key. False when nobody wanted it; the platform may then leave the app. */
export function pressBack(): boolean {
  lastKey = { atMs: performance.now(), isUsed: goBack() };
  return lastKey.isUsed;
}

/*
 * A browser's own Back goes one step back in its history. So we keep a step there for each thing that Back
 * can close, and `history.state` counts them. A television needs one for all: whoever holds a remote presses
 * keys, and each puts it there again.
 */
let openThings = 0;
const stepOf = (state: unknown) => Number(state) || 0;
let step = stepOf(history.state);
const neededSteps = () => (platform.isTV ? 1 : openThings);

/**
 * Browsers pass over steps that no tap or key has led to, so this has to follow one. Safari does it for good: whatever
 * uses such a step later would leave the app.
 */
export function keepBackSteps() {
  while (step < neededSteps()) {
    step += 1;
    history.pushState(step, '');
  }
}

/** Unknown before Safari 16.4. */
const wasTouched = () => navigator.userActivation?.hasBeenActive ?? true;

/** For as long as the component is there, the browser's Back has something to close. */
export function useBackStep() {
  useEffect(() => {
    openThings += 1;
    if (!platform.isTV && wasTouched()) keepBackSteps();
    return () => {
      openThings -= 1;
    };
  }, []);
}

window.addEventListener('click', keepBackSteps, true);

window.addEventListener('popstate', ({ state }) => {
  const isBack = stepOf(state) < step;
  step = stepOf(state);
  if (!isBack) return;
  const isKey = performance.now() - lastKey.atMs < SAME_PRESS_MS;
  // What was closed in another way has left its step behind.
  const isLeftover = !isKey && step > 0 && step >= neededSteps();
  if (isLeftover) return history.go(Math.max(0, neededSteps() - 1) - step);
  const isUsed = isKey ? lastKey.isUsed : goBack();
  if (!isUsed) return history.back();
  // What has used it and is still there needs its step again. A new one would be passed over.
  setTimeout(() => step < neededSteps() && history.go(neededSteps() - step));
});
