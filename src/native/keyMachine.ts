export type Phase = 'press' | 'repeat' | 'longStart' | 'longEnd';

/** How long a key is held until that means something of its own. */
export const LONG_PRESS_MS = 500;

/**
 * Turns keys going down and up into presses. A press counts as the key goes down, so that nothing waits
 * for the finger; only where somebody uses the key's long form right now does it wait for the release.
 */
export function createKeyMachine<Key>(
  usesLong: (key: Key) => boolean,
  emit: (key: Key, phase: Phase) => void,
) {
  const held = new Map<Key, { isLong: boolean; timer: ReturnType<typeof setTimeout> }>();
  return {
    down(key: Key, isRepeat: boolean) {
      if (held.has(key)) return;
      if (isRepeat) return emit(key, 'repeat');
      if (!usesLong(key)) return emit(key, 'press');
      const press = {
        isLong: false,
        timer: setTimeout(() => {
          press.isLong = true;
          emit(key, 'longStart');
        }, LONG_PRESS_MS),
      };
      held.set(key, press);
    },

    up(key: Key) {
      const press = held.get(key);
      if (!press) return;
      held.delete(key);
      clearTimeout(press.timer);
      emit(key, press.isLong ? 'longEnd' : 'press');
    },

    /** The window lost the keyboard: what was held has ended, and means nothing any more. */
    reset() {
      for (const [key, { isLong, timer }] of held) {
        clearTimeout(timer);
        if (isLong) emit(key, 'longEnd');
      }
      held.clear();
    },
  };
}
