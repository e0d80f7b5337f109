import { withMemoryFallback } from './memoryFallback';

test('`delete` rejects if the phone has silently kept the value, and can be repeated', async () => {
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
