const MAX_DEPTH = 100;

const [QUOTE, BACKSLASH] = [0x22, 0x5c];
const [OPEN_LIST, CLOSE_LIST, OPEN_OBJECT, CLOSE_OBJECT] = [0x5b, 0x5d, 0x7b, 0x7d];

/** How far JSON that comes in pieces has been looked at. */
export type Reached = { depth: number; isInText: boolean; next: number };

export const atStart = (): Reached => ({ depth: 0, isInText: false, next: 0 });

/**
 * Whether JSON is nested deeper than any that is meant well. Parsing some megabytes of brackets takes seconds,
 * in which nobody is answered; looking at them, milliseconds.
 */
export function isTooDeep(json: Uint8Array, reached = atStart()): boolean {
  let { depth, isInText, next } = reached;
  for (; next < json.length; next++) {
    const byte = json[next];
    if (isInText) {
      if (byte === BACKSLASH) next++;
      else if (byte === QUOTE) isInText = false;
    } else if (byte === QUOTE) isInText = true;
    else if (byte === OPEN_LIST || byte === OPEN_OBJECT) {
      if (++depth > MAX_DEPTH) return true;
    } else if (byte === CLOSE_LIST || byte === CLOSE_OBJECT) depth--;
  }
  // What follows a backslash can stand in the next piece.
  Object.assign(reached, { depth, isInText, next: next - json.length });
  return false;
}
