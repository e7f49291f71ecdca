/** Hands an address to the system. It may come from outside, so only web pages open, and none can reach back. */
export function openUrl(url: string) {
  if (/^https?:\/\//i.test(url)) window.open(url, '_blank', 'noopener,noreferrer');
}
