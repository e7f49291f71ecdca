/** Opens the system's own sheet, where there is one; else the address can be pasted. */
export async function share(text: string, url: string): Promise<'shared' | 'copied'> {
  if (!navigator.share) {
    await copyText(url);
    return 'copied';
  }
  await navigator.share({ text, url }).catch(() => {}); // closed again
  return 'shared';
}

export const copyText = (text: string) => navigator.clipboard.writeText(text);
