const MAX_KEYS = 20_000;

/** What has failed, and until when it isn't tried again. */
export function createRestList() {
  const ends = new Map<string, number>();
  return {
    isResting: (key: string, now: number) => now < (ends.get(key) ?? 0),
    rest(key: string, until: number) {
      ends.delete(key); // the newest stand at the end
      ends.set(key, until);
      const [oldest] = ends.keys();
      if (ends.size > MAX_KEYS) ends.delete(oldest!);
    },
  };
}
