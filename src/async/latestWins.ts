/**
 * For requests that may overtake each other: an answer is accepted unless the answer of a later request has been.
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
