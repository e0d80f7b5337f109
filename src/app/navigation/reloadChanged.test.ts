import { QueryObserver } from '@tanstack/react-query';
import { agoraKeys, opinionKeys, profileKeys } from '@/core/cache/keys';
import { clearCache, queryClient } from '@/core/cache/queryClient';
import { settings } from '@/platform/settings';
import { linkedIds, navigationRef } from './deepLinks';
import { reloadChanged, reloadVisible } from './reloadChanged';

/** The mounted queries. A hidden screen stays mounted. */
const mounted = {
  'profile 7': profileKeys.userProfile(7),
  'profile 8': profileKeys.userProfile(8),
  'agora 7': agoraKeys.detail(7),
  'members of agora 7': agoraKeys.members(7),
  'opinion 7': opinionKeys.detail(7),
  'comments on opinion 7': opinionKeys.comments(7),
};
let loaded: string[];

/** Shows a screen. A route in `tabs` is the visible tab inside it. */
function show(name: string, params: object, tabs?: object) {
  const screen = { name, params, state: tabs && { index: 0, routes: [tabs] } };
  const stack = { index: 1, routes: [{ name: 'Profil', params: { user_id: 8 } }, screen] };
  const root = { index: 0, routes: [{ name: 'HomeStack', params: { screen: 'Profil' }, state: stack }] };
  jest.spyOn(navigationRef, 'isReady').mockReturnValue(true);
  jest.spyOn(navigationRef, 'getRootState').mockReturnValue(root as never);
}

beforeEach(async () => {
  jest.useFakeTimers();
  clearCache();
  for (const [name, queryKey] of Object.entries(mounted)) {
    const queryFn = () => loaded.push(name);
    new QueryObserver(queryClient, { queryKey, queryFn, staleTime: Infinity, initialData: 0 }).subscribe(() => {});
  }
  loaded = [];
});

afterEach(() => jest.advanceTimersByTimeAsync(10_000));

const push = (path: string) => linkedIds({ url: settings.WEB_URL + path });

test.each([
  ['Profil', { user_id: '7' }, undefined, push('/profiles/user/7'), ['profile 7']],
  ['Profil', { user_id: 7 }, undefined, push('/profiles/user/8'), []],
  ['AgoraMembers', { ago_id: 7 }, { name: 'Members' }, push('/agora/7'), ['agora 7', 'members of agora 7']],
  ['ViewOpinion', { sond_id: 7 }, undefined, push('/opinion/select/0/7'), ['opinion 7', 'comments on opinion 7']],
  ['ViewOpinion', { sond_id: 7 }, undefined, push('/one-to-one/7'), []],
  ['Home', {}, undefined, { user_id: 8, ago_id: 7, sond_id: 7 }, []],
])(
  'while %s %j is visible, a push or notification reloads only the records that both are about',
  async (...example) => {
    const [name, params, tabs, changed, reloaded] = example;
    show(name, params, tabs);
    reloadChanged([changed]);
    await jest.advanceTimersByTimeAsync(5);
    expect(loaded).toEqual(reloaded);
  },
);

test('a record that changes while it is hidden is reloaded once, when the user next sees it', async () => {
  show('Home', {});
  reloadChanged([{ user_id: 7, sond_id: 7 }]);
  for (const user_id of [8, 7, 7]) {
    show('Profil', { user_id });
    reloadVisible();
    await jest.advanceTimersByTimeAsync(5);
  }
  expect(loaded).toEqual(['profile 7']);
});

test('a first load that has failed is not repeated by itself: the user can press "Try again"', async () => {
  const load = jest.fn(() => Promise.reject(new Error('Refused')));
  queryClient.removeQueries({ queryKey: profileKeys.userProfile(9) });
  const observer = new QueryObserver(queryClient, {
    queryKey: profileKeys.userProfile(9),
    queryFn: load,
    retry: false,
  });
  const stop = observer.subscribe(() => {});
  await jest.advanceTimersByTimeAsync(5);
  show('Profil', { user_id: 9 });
  reloadVisible();
  await jest.advanceTimersByTimeAsync(5);
  stop();
  expect(load).toHaveBeenCalledTimes(1);
});

test('a long list of comments keeps its rows, since a reload would load all its pages', async () => {
  queryClient.setQueryData(opinionKeys.comments(7), { pages: [1, 2, 3, 4] });
  show('ViewOpinion', { sond_id: 7 });
  reloadChanged([{ sond_id: 7 }]);
  await jest.advanceTimersByTimeAsync(5);
  expect(loaded).toEqual(['opinion 7']);
});

test('the first and the last of many pushes reload a popular opinion, but not each one between them', async () => {
  show('ViewOpinion', { sond_id: 7 });
  const loads = () => loaded.filter((name) => name === 'opinion 7').length;
  for (const number of [1, 2, 3, 4]) {
    reloadChanged([{ sond_id: 7 }]);
    await jest.advanceTimersByTimeAsync(1000);
    expect([number, loads()]).toEqual([number, 1]);
  }
  await jest.advanceTimersByTimeAsync(20_000);
  expect(loads()).toBe(2);
});
