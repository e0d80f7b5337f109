/**
 * Works of one line run one after the other, in the order in which they were asked for; a failure holds up none.
 *
 *     const inTurn = lines();
 *     await inTurn(`block ${user_id}`, () => turnOver(user_id));
 */
export function serialQueue() {
  const ends = new Map<string | number, Promise<unknown>>();
  return <Result>(line: string | number, work: () => Promise<Result>): Promise<Result> => {
    const turn = (ends.get(line) ?? Promise.resolve()).then(work);
    const end = turn
      .catch(() => {})
      .then(() => {
        if (ends.get(line) === end) ends.delete(line);
      });
    ends.set(line, end);
    return turn;
  };
}
