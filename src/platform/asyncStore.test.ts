test.each([
  ['on a phone reads what an older version has stored', 'android', 'accounts', []],
  ['in a browser leaves the rest, which holds the tokens', 'web', 'store:accounts', ['secure:token']],
] as const)('%s, and clears what it has set', async (_what, os, key, others) => {
  await jest.isolateModulesAsync(async () => {
    jest.replaceProperty(require('react-native').Platform, 'OS', os);
    const library = require('@react-native-async-storage/async-storage');
    const { asyncStore } = require('./asyncStore');
    await library.multiSet([[key, 'kept'], ...others.map((other) => [other, 'abc'])]);
    await asyncStore.set('b', '2');
    expect([await asyncStore.get('accounts'), await asyncStore.get('b')]).toEqual(['kept', '2']);
    await asyncStore.clear();
    expect([await asyncStore.get('accounts'), await library.getAllKeys()]).toEqual([null, others]);
  });
});
