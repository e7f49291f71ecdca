/** One timer at most: a new start takes the place of the last. */
export function createTimer() {
  let id: ReturnType<typeof setTimeout> | undefined;
  return {
    start(ms: number, work: () => void) {
      clearTimeout(id);
      id = setTimeout(work, ms);
    },
    stop: () => clearTimeout(id),
  };
}
