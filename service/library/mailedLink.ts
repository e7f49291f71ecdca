import { type XtreamAccount, xtreamGuideUrl } from './xtream';

/** The account that a plain list is made from, where its address names one. Such addresses are what providers mail. */
export function accountInLink(link: string): XtreamAccount | null {
  const { origin, pathname, searchParams } = new URL(link);
  const username = searchParams.get('username');
  const password = searchParams.get('password');
  if (!username || !password) return null;
  return { url: origin + pathname.replace(/\/[^/]*\.php$/, ''), username, password };
}

/** The account's guide, which such a list often doesn't name. */
export function guidesOfLink(link: string): string[] {
  const account = new URL(link).pathname.endsWith('/get.php') && accountInLink(link);
  return account ? [xtreamGuideUrl(account)] : [];
}
