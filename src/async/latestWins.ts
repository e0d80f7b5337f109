/**
 * For requests whose answers may arrive in another order. `isLatest` returns false for an answer that arrives after the
 * answer to a later request. Call it once per answer: it also notes that this answer has arrived.
 *
 *     const startRequest = latestWins();
 *     const isLatest = startRequest();
 *     const answer = await load();
 *     if (isLatest()) show(answer);
 */
export function latestWins() {
  let lastStarted = 0;
  let lastAccepted = 0;
  return () => {
    const request = ++lastStarted;
    return () => {
      if (request <= lastAccepted) return false;
      lastAccepted = request;
      return true;
    };
  };
}
