/** Whoever asks for the same while it is on its way gets that answer, and it isn't asked for twice. */
export function oneAtATime<Key, Answer>() {
  const onTheWay = new Map<Key, Promise<Answer>>();
  return (key: Key, ask: () => Promise<Answer>): Promise<Answer> => {
    const known = onTheWay.get(key);
    if (known) return known;
    const answer = ask().finally(() => onTheWay.delete(key));
    onTheWay.set(key, answer);
    return answer;
  };
}
