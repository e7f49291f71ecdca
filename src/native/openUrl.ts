/**
 * Hands an address to the system. It may come from outside, so only web pages open, and none can reach back.
 * False for anything else.
 */
export function openUrl(url: string): boolean {
  const isWebPage = /^https?:\/\//i.test(url);
  if (isWebPage) window.open(url, '_blank', 'noopener,noreferrer');
  return isWebPage;
}

/** Hands an address to the program for letters. */
export const writeMail = (address: string) => void window.open(`mailto:${address}`, '_self');
