test.each([
  ['on a phone', 'android', 'accounts', []],
  ['in a browser, where the tokens are in the same storage', 'web', 'store:accounts', ['secure:token']],
] as const)('%s, the store reads and clears only its own values', async (_, os, key, otherKeys) => {
  await jest.isolateModulesAsync(async () => {
    jest.replaceProperty(require('react-native').Platform, 'OS', os);
    const library = require('@react-native-async-storage/async-storage');
    const { asyncStore } = require('./asyncStore');
    await library.multiSet([[key, 'kept'], ...otherKeys.map((otherKey) => [otherKey, 'abc'])]);
    await asyncStore.set('b', '2');
    expect({ accounts: await asyncStore.get('accounts'), b: await asyncStore.get('b') }).toEqual({
      accounts: 'kept',
      b: '2',
    });
    await asyncStore.clear();
    expect({ accounts: await asyncStore.get('accounts'), keys: await library.getAllKeys() }).toEqual({
      accounts: null,
      keys: otherKeys,
    });
  });
});
