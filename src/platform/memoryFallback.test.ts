import { withMemoryFallback } from './memoryFallback';

test('a secret that the phone keeps without a word is told, and goes once it can', async () => {
  const kept = new Map([['token', 'a']]);
  let isLocked = true;
  const secrets = withMemoryFallback({
    get: async (key) => kept.get(key) ?? null,
    set: async (key, value) => void kept.set(key, value),
    delete: async (key) => void (isLocked || kept.delete(key)),
  });
  await expect(secrets.delete('token')).rejects.toThrow();
  isLocked = false;
  await secrets.delete('token');
  expect(await secrets.get('token')).toBeNull();
});
