/** Browsers go by it for capitals, hyphens and what a screen reader sounds like. */
export function setPageLanguage(language: string) {
  document.documentElement.lang = language;
}
