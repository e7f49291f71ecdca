const PLACES =
  /youtube\.com\/watch\?(?:[^#]*&)?v=([\w-]{6,})|youtube\.com\/(?:embed|shorts|v)\/([\w-]{6,})|youtu\.be\/([\w-]{6,})/;

/** The key of a YouTube video out of any link to it. */
export function youtubeKey(link: string | null | undefined): string | null {
  const [, ...keys] = PLACES.exec(link ?? '') ?? [];
  return keys.find(Boolean) ?? null;
}
