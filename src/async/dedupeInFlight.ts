/** Makes a work run once for all who ask for the same key while it runs. */
export function dedupeInFlight<Key extends string, Details extends unknown[], Answer>(
  work: (key: Key, ...details: Details) => Promise<Answer>,
): (key: Key, ...details: Details) => Promise<Answer> {
  const running = new Map<Key, Promise<Answer>>();
  return (key, ...details) => {
    const started = running.get(key);
    if (started) return started;
    const answer = work(key, ...details).finally(() => running.delete(key));
    running.set(key, answer);
    return answer;
  };
}
