/** Opens the system's own sheet. Where there is none, the address is copied, and it tells whether it was. */
export async function share(text: string, url: string): Promise<boolean> {
  if (!navigator.share) return copyText(url);
  await navigator.share({ text, url }).catch(() => {}); // closed again
  return false;
}

/** Tells whether the browser allows it. */
export const copyText = (text: string): Promise<boolean> =>
  navigator.clipboard.writeText(text).then(
    () => true,
    () => false,
  );
