import { act, renderHook } from '@testing-library/react-native';
import { keyValueStore } from '@/platform/keyValueStore';
import { initUnfinishedSaved, mayStoredWorkBeOutdated } from './lifetimes';
import { clearStorage, storage } from './storage';
import { useStored } from './useStored';

beforeEach(clearStorage);

test('returns the same object while the stored text is unchanged, and re-renders after a change', async () => {
  storage.search.set([{ title: 'music' }]);
  const { result } = await renderHook(() => useStored(storage.search));
  const first = result.current;
  expect(first).toEqual([{ title: 'music' }]);

  await act(() => storage.search.set([{ title: 'music' }]));
  expect(result.current).toBe(first);
  await act(() => storage.search.update((titles = []) => [...titles, { title: 'sport' }]));
  expect(result.current).toEqual([{ title: 'music' }, { title: 'sport' }]);
  await act(clearStorage);
  expect(result.current).toBeUndefined();
});

test.each([
  ['no JSON', 'user', '{"user_id":', storage.user],
  ['a list for a record', 'user', '[]', storage.user],
  ['a record for a list', 'buddies', '{"0":{}}', storage.buddies],
  ['a list with holes', 'stories', '[null]', storage.stories],
  ['a feed without pages', 'home_opinions_cache', '{"pageParams":[1]}', storage.homeOpinionsCache],
  ['a time that isn’t one', 'last_opinions_sond_created_at_home', 'null', storage.lastOpinionsSondCreatedAtHome],
  [
    'a record with such a time',
    'last_opinions_sond_created_at_agora',
    '{"ago_id":7,"sond_created_at":"null"}',
    storage.lastOpinionsSondCreatedAtAgora,
  ],
  ['an unknown choice', 'app-theme', 'sepia', storage.appTheme],
])('%s counts as absent', (_what, key, text, binding) => {
  keyValueStore.set(key, text);
  expect(binding.get()).toBeUndefined();
});

// A write fails if the disk is full. A message that is stored as unsent may then have been sent.
test.each([
  { work: 'an unsent message', key: 'user_1_to_buddy_2_pending_messages', text: '[{"_id":1}]', mayBeOutdated: true },
  { work: 'an empty draft of an older version', key: 'cache_sond_caption', text: '', mayBeOutdated: false },
  { work: 'a draft', key: 'opinion_draft_tab', text: '{"sond_caption":"Half"}', mayBeOutdated: false },
])('if the last run may not have saved all work, $work may be outdated: $mayBeOutdated', (stored) => {
  keyValueStore.clear(); // without the flag that all work is saved
  keyValueStore.set(stored.key, stored.text);
  initUnfinishedSaved();
  expect(mayStoredWorkBeOutdated()).toBe(stored.mayBeOutdated);
});
