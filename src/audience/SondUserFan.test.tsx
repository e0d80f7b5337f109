import { Profiler } from 'react';
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { clearCache, queryClient } from '@/core/cache/queryClient';
import type { User } from '@/core/records/profile';
import type { StoryAuthor } from '@/core/records/stories';
import { session } from '@/core/session/session';
import { storage } from '@/core/storage/storage';
import { settings } from '@/platform/settings';
import { openScreen } from '../../tests/openScreen';
import { SondUserFan } from './SondUserFan';

jest.mock('@/core/api/retry');

type Answer = { status: number; answer: object };

/** The requests in their order. Those of the fan button stay open until the test answers them. */
let calls: string[];
let answerFan: (answer: Answer) => void;
let relation: object | undefined;
let details: object | undefined;
let pushes: { title: string; body: string; data: object }[];

const answers = (path: string): Answer | Promise<Answer> => {
  if (path.includes('fan-treatment')) return new Promise((resolve) => (answerFan = resolve));
  if (path.includes('relation-info')) return { status: relation ? 200 : 500, answer: relation ?? {} };
  if (path.includes('profile-details')) return { status: details ? 200 : 500, answer: details ?? {} };
  const token = { user_notif_token: { user_notif_token: 'phone' }, user_lang: { user_lang_session: 'en' } };
  return { status: 200, answer: { success: true, ...token } };
};

const lists = { followers: [], friends_invited: [], friends_accepted: [], invite_sent: [], invite_received: [] };
const navigate = jest.fn();
const wrapper = openScreen({ navigate, push: navigate, replace: navigate });

beforeEach(() => {
  session.dispatch({ type: 'SIGN_OUT' });
  session.dispatch({ type: 'RESTORE_TOKEN', payload: 'token' });
  const user = { user_id: 1, user_surname: 'Awa', user_name: 'Koné' } as User;
  session.dispatch({ type: 'UPDATE_PROFILE', payload: user });
  clearCache();
  calls = [];
  pushes = [];
  details = { success: true, user_profile_details: lists };
  relation = { is_friend: false, is_fan: false };
  globalThis.fetch = (async (address: string, { method, body }: RequestInit) => {
    if (address.startsWith(settings.outside.push)) pushes.push(JSON.parse(String(body)));
    else calls.push(`${method} ${address.split('/').slice(-2).join('/')} ${body ?? ''}`.trim());
    const { status, answer } = await answers(address);
    return { status, text: async () => JSON.stringify(answer) };
  }) as unknown as typeof fetch;
});

const draw = (children: React.ReactNode) => render(<>{children}</>, { wrapper });
const plus = () => screen.queryByRole('button', { name: 'Devenir fan de Ben Whitaker' });
const ben = <SondUserFan user_id={2} user_surname="Ben" user_name="Whitaker" />;
const FAN = 'POST profile/fan-treatment {"user_id":2}';

it('becomes a fan by one request, shows it at once, and notifies the other user in their language', async () => {
  await draw(ben);
  await waitFor(() => expect(plus()).toBeTruthy());
  const button = plus()!;
  await fireEvent.press(button);
  expect(plus()).toBeNull();
  relation = { is_friend: false, is_fan: true };
  details = { success: true, user_profile_details: { ...lists, followers: [{ user_id: 1 }] } };
  await act(async () => answerFan({ status: 200, answer: { success: true, notification: true } }));
  await waitFor(() => expect(pushes).toHaveLength(1));
  expect(pushes[0]).toMatchObject({
    title: 'Awa Koné saw your profile.',
    body: 'Awa Koné has become your fan.',
    data: { url: `${settings.WEB_URL}/profiles/user/1` },
  });
  expect(calls.filter((call) => call === FAN)).toHaveLength(1);
  expect(plus()).toBeNull();
});

it.each([
  ['an error', { status: 500, answer: {} }],
  ['a refusal', { status: 200, answer: { success: false } }],
  // The viewer had become a fan on another phone, so the toggle has ended that.
  ['a toggle of an outdated relation', { status: 200, answer: { success: true, notification: false } }],
])('shows the plus button again after %s', async (_what, answer) => {
  await draw(ben);
  await waitFor(() => expect(plus()).toBeTruthy());
  await fireEvent.press(plus()!);
  expect(plus()).toBeNull();
  await act(async () => answerFan(answer));
  await waitFor(() => expect(plus()).toBeTruthy());
  expect(pushes).toEqual([]);
});

it('hides the plus button after a lost answer until the relation is loaded again', async () => {
  await draw(ben);
  await waitFor(() => expect(plus()).toBeTruthy());
  await fireEvent.press(plus()!);
  relation = details = undefined;
  await act(async () => answerFan({ status: 502, answer: {} }));
  await waitFor(() => expect(queryClient.getQueryState(['relation', 2])?.status).toBe('error'));
  await act(() => new Promise((resolve) => setTimeout(resolve)));
  expect(plus()).toBeNull();

  relation = { is_friend: false, is_fan: false };
  details = { success: true, user_profile_details: lists };
  // After any successful load, the app loads the relation again.
  await act(() => queryClient.fetchQuery({ queryKey: ['any'], queryFn: () => 'an answer' }));
  await waitFor(() => expect(plus()).toBeTruthy());
});

it.each([
  ['a buddy', ben, { is_friend: true, is_fan: false }, 1],
  ['a person on "Home"', <SondUserFan key="" user_id={2} sourceFrom="Home" />, {}, 0],
  ['oneself', <SondUserFan key="" user_id={1} />, {}, 0],
])('shows no plus button for %s', async (_who, row, info, lookups) => {
  relation = info;
  await draw(row);
  await act(async () => {});
  expect(screen.queryByRole('button', { name: /fan/ })).toBeNull();
  expect(calls).toHaveLength(lookups);
});

it('re-renders only one of twenty rows when its story is seen', async () => {
  const ids = Array.from({ length: 20 }, (_, index) => index + 10);
  const tray = (seen: number[]) =>
    ids.map((user_id) => ({ user_id, stories: [{ views: seen.includes(user_id) ? [{}] : [] }] })) as StoryAuthor[];
  storage.stories.set(tray([]));
  const rendered: string[] = [];
  await draw(
    ids.map((user_id) => (
      <Profiler key={user_id} id={String(user_id)} onRender={(id) => rendered.push(id)}>
        <SondUserFan user_id={user_id} sourceFrom="Home" />
      </Profiler>
    )),
  );
  rendered.length = 0;
  await act(async () => storage.stories.set(tray([15])));
  expect(rendered).toEqual(['15']);
});
