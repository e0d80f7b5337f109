/** Deduplicates calls: while the work for a key runs, further calls with this key get the same promise. */
export function dedupeInFlight<Key extends string, Details extends unknown[], Answer>(
  work: (key: Key, ...details: Details) => Promise<Answer>,
): (key: Key, ...details: Details) => Promise<Answer> {
  const running = new Map<Key, Promise<Answer>>();
  return (key, ...details) => {
    const current = running.get(key);
    if (current) return current;
    const answer = work(key, ...details).finally(() => running.delete(key));
    running.set(key, answer);
    return answer;
  };
}
