/**
 * Runs the tasks of one key one after the other, in the order of the calls. A failed task does not stop the next one.
 *
 *     const enqueue = serialQueue();
 *     await enqueue(`block ${user_id}`, () => toggleBlock(user_id));
 */
export function serialQueue() {
  const lastTasks = new Map<string | number, Promise<unknown>>();
  return <Result>(key: string | number, task: () => Promise<Result>): Promise<Result> => {
    const result = (lastTasks.get(key) ?? Promise.resolve()).then(task);
    const settled = result
      .catch(() => {})
      .then(() => {
        if (lastTasks.get(key) === settled) lastTasks.delete(key);
      });
    lastTasks.set(key, settled);
    return result;
  };
}
