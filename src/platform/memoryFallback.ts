type Secrets = {
  get(key: string): Promise<string | null>;
  set(key: string, value: string): Promise<void>;
  delete(key: string): Promise<void>;
};

/** Keeps a value in memory if it can't be written, for example on a full phone. So `set` never rejects. */
export function withMemoryFallback(store: Secrets): Secrets {
  const held = new Map<string, string>();
  return {
    get: async (key) => held.get(key) ?? store.get(key),
    async set(key, value) {
      // The one before must not come back; and to a value that is there iOS would not apply the options.
      await store.delete(key).catch(() => {});
      await store.set(key, value).then(
        () => held.delete(key),
        () => held.set(key, value),
      );
    },
    async delete(key) {
      held.delete(key);
      await store.delete(key);
      if (await store.get(key)) throw new Error(`${key} is still there.`); // iOS reports no error
    },
  };
}
