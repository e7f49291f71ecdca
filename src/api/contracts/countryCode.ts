/** The code of two letters of a country that is named in English. */
export const countryCode = (name: string | null | undefined): string | null =>
  codeByName().get(name?.trim() ?? '') ?? null;

/** Names that sports use and the browser's own list lacks. */
const OTHER_NAMES = {
  GB: ['England', 'Scotland', 'Wales', 'Northern Ireland'],
  IE: ['Republic of Ireland'],
  US: ['USA'],
  TR: ['Turkey', 'Türkiye'],
  NL: ['The Netherlands'],
  CZ: ['Czechia', 'Czech Republic'],
  BA: ['Bosnia and Herzegovina'],
  CI: ['Ivory Coast'],
  HK: ['Hong Kong'],
  XK: ['Kosovo'],
};

let codes: Map<string, string> | undefined;

function codeByName(): Map<string, string> {
  if (codes) return codes;
  const names = new Intl.DisplayNames(['en'], { type: 'region', fallback: 'none' });
  const letters = Array.from({ length: 26 }, (_, i) => String.fromCharCode(65 + i));
  codes = new Map();
  for (const code of letters.flatMap((a) => letters.map((b) => a + b))) {
    const name = names.of(code);
    // Codes of former days stand for those of today.
    if (name) codes.set(name, new Intl.Locale(`und-${code}`).region ?? code);
  }
  for (const [code, others] of Object.entries(OTHER_NAMES)) for (const name of others) codes.set(name, code);
  return codes;
}
