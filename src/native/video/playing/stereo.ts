/** What centre and surround add to a side, and how much all of it has to give way so that it doesn't clip. */
const BESIDE = 0.7;
const QUIETER = 0.41;
const WITH_LOW = 6;

/** Front left and right, centre, low, then those behind, as Dolby's decoder orders them. */
export function mixToStereo(channels: readonly Float32Array[]): readonly Float32Array[] {
  const [left, right, centre, ...behind] = channels;
  if (!left || !right || !centre) return [left!, right ?? left!];
  if (channels.length === WITH_LOW) behind.shift(); // no stereo box has use for it
  const sides = [left, right].map((front) => Float32Array.from(front));
  for (const [i, side] of sides.entries()) {
    const others = [centre, ...behind.filter((_, n) => behind.length === 1 || n % 2 === i)];
    for (const other of others) for (let at = 0; at < side.length; at++) side[at]! += BESIDE * other[at]!;
    for (let at = 0; at < side.length; at++) side[at]! *= QUIETER;
  }
  return sides;
}
