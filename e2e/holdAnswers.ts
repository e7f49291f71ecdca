import type { Page } from '@playwright/test';

/** Keeps answers back, of one method or of all, until what it gives is called. */
export async function holdAnswers(page: Page, url: string | RegExp, method?: string) {
  let release = () => {};
  const released = new Promise<void>((resolve) => {
    release = resolve;
  });
  await page.route(url, async (route) => {
    if (!method || route.request().method() === method) await released;
    await route.fallback();
  });
  return release;
}
