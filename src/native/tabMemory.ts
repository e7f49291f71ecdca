/** Texts that outlive a reload, and the page's being forgotten by the phone, but not its tab. */
export const tabMemory = {
  get: (key: string): string | null => sessionStorage.getItem(key),
  set: (key: string, value: string) => sessionStorage.setItem(key, value),
};
