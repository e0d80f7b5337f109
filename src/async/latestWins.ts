/**
 * For what is asked for again and again: an answer counts unless one that was asked for later has been taken already.
 *
 *     const ask = latestWins();
 *     const isNews = ask();
 *     const answer = await load();
 *     if (isNews()) show(answer);
 */
export function latestWins() {
  let asked = 0;
  let taken = 0;
  return () => {
    const turn = ++asked;
    return () => {
      if (turn <= taken) return false;
      taken = turn;
      return true;
    };
  };
}
