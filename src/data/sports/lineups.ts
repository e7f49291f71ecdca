/*
 * Splits one side of a lineup into starters and substitutes, using the squad if there is one and
 * the plain lists of names otherwise.
 */
import type { LineupSideDto } from '@/api/contracts/sports';

export type Player = { name: string; number: number | null; imageUrl: string | null };

/** Sources that know the whole squad tell the shirt numbers as well. */
export function playersOf({ squad = [], starting, subs }: LineupSideDto) {
  const unnumbered = (names: readonly string[]) =>
    names.map((name): Player => ({ name, number: null, imageUrl: null }));
  // A missing squad counts as an empty one. Once the squad has entries, `starting` and `subs` are
  // ignored, so the two sources never mix.
  if (squad.length === 0) return { starters: unnumbered(starting), substitutes: unnumbered(subs) };
  const inSquad = (isSubstitute: boolean) =>
    squad
      .filter(({ substitute }) => substitute === isSubstitute)
      .map(({ name, number = null, image = null }): Player => ({ name, number, imageUrl: image }));
  return { starters: inSquad(false), substitutes: inSquad(true) };
}
