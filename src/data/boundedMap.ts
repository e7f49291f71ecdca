/** Keeps the entries that were put last; `onDrop` hears of each one that had to go. */
export class BoundedMap<Key, Value> extends Map<Key, Value> {
  constructor(
    private readonly limit: number,
    private readonly onDrop: (key: Key, value: Value) => void = () => {},
  ) {
    super();
  }

  /** Makes the entry the latest, also when it was there before. */
  put(key: Key, value: Value) {
    this.delete(key);
    this.set(key, value);
    this.trim();
  }

  /** For entries that were `set` in place, or came from storage. */
  trim() {
    for (const [key, value] of this) {
      if (this.size <= this.limit) return;
      this.delete(key);
      this.onDrop(key, value);
    }
  }
}
