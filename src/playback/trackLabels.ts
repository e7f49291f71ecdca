type Track = { language: string | null; title: string | null };

/** In the language itself, like "Deutsch"; null for what names no language. */
export function languageName(code: string | null): string | null {
  const base = code?.trim().split(/[-_]/)[0]?.toLowerCase();
  if (!base || NO_LANGUAGE.has(base)) return null;
  const name = nameOf(base);
  const isCode = name === base && base.length <= 3;
  return isCode ? base.toUpperCase() : name[0]!.toUpperCase() + name.slice(1);
}

/** Undetermined, several, none, and missing. */
const NO_LANGUAGE = new Set(['und', 'mul', 'zxx', 'mis']);

function nameOf(language: string): string {
  try {
    return new Intl.DisplayNames([language], { type: 'language' }).of(language) ?? language;
  } catch {
    return language; // not a code at all
  }
}

export function trackLabel({ language, title }: Track, fallback: string): string {
  const name = languageName(language);
  const text = title?.trim();
  if (!name || !text) return name ?? (text || fallback);
  const saysNothingNew = [name, language].some((known) => known?.toLowerCase() === text.toLowerCase());
  return saysNothingNew ? name : `${name} · ${text}`;
}

/** By its language first; many lists only name it in the track's title. */
export function findTrackFor<Found extends Track>(tracks: readonly Found[], language: string): Found | null {
  const wanted = language.trim().toLowerCase();
  const matches = (text: string | null | undefined) => {
    const candidate = text?.trim().toLowerCase();
    return !!candidate && !!wanted && (candidate.startsWith(wanted) || wanted.startsWith(candidate));
  };
  return (
    tracks.find((track) => matches(track.language)) ??
    tracks.find(({ title }) => title?.split(/[\s(),\-./[\]:]+/).some(matches)) ??
    null
  );
}

const LAYOUTS: Record<number, string> = { 3: '2.1', 4: '4.0', 5: '5.0', 6: '5.1', 7: '6.1', 8: '7.1' };

/** Texts of their own for one and two, which people call by name. */
export function channelsLabel(count: number | null | undefined, t: (key: string) => string): string | null {
  if (!count || count < 0) return null;
  if (count <= 2) return t(count === 1 ? 'player.audioMono' : 'player.audioStereo');
  return LAYOUTS[count] ?? `${count}ch`;
}
