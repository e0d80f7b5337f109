/** Makes a work run once for all who ask for the same key while it runs. */
export function sharedWork<Answer>(work: (key: string) => Promise<Answer>): (key: string) => Promise<Answer> {
  const running = new Map<string, Promise<Answer>>();
  return (key) => {
    const started = running.get(key);
    if (started) return started;
    const answer = work(key).finally(() => running.delete(key));
    running.set(key, answer);
    return answer;
  };
}
