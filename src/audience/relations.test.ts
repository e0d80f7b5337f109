import { clearCache, queryClient } from '@/core/cache/queryClient';
import type { User } from '@/core/records/profile';
import { session } from '@/core/session/session';
import type { BuddyState } from './relationState';
import { buddyState, isFan, relationsFromInfo, withBuddyState, withFan } from './relationState';
import { changeBuddy, changeFan } from './relations';
import { showAlert } from '@/platform/dialogs';
import { wait } from '../../tests/time';

jest.mock('@/platform/dialogs');

jest.mock('@/core/api/retry');

const stranger = withBuddyState(relationsFromInfo(5, { is_friend: false, is_fan: false }, 1), 'none', 1);

/** The changes that were sent. */
let calls: string[];
let status: number;
let loadStatus: number;
/** What is answered to an address that holds the word. */
let answers: Record<string, object>;

beforeEach(() => {
  calls = [];
  status = loadStatus = 200;
  answers = { details: { user_profile_details: stranger } };
  session.dispatch({ type: 'SIGN_OUT' });
  session.dispatch({ type: 'RESTORE_TOKEN', payload: 'token' });
  session.dispatch({ type: 'UPDATE_PROFILE', payload: { user_id: 1 } as User });
  clearCache();
  globalThis.fetch = (async (address: string, { method }: RequestInit) => {
    if (method !== 'GET') calls.push(`${method} ${address.split('/').at(-1)}`);
    const answer = Object.entries(answers).find(([word]) => address.includes(word))?.[1];
    return {
      status: method === 'GET' ? loadStatus : status,
      text: async () => JSON.stringify({ success: true, ...answer }),
    };
  }) as unknown as typeof fetch;
});

afterEach(() => wait(5));

it.each<[BuddyState, BuddyState, string[]]>([
  ['none', 'requestSent', ['POST request-buddy']],
  ['requestSent', 'none', ['DELETE request-cancel-buddy']],
  ['requestReceived', 'buddies', ['POST approve-request-buddy']],
  ['requestReceived', 'none', ['POST refuse-buddy-invitation']],
  ['buddies', 'none', ['DELETE delete-buddy']],
  ['buddies', 'buddies', []], // answered already
])('leads from "%s" to "%s" by %j', async (from, to, sent) => {
  const onFailure = jest.fn();
  await changeBuddy(withBuddyState(stranger, from, 1), to, onFailure);
  expect(calls).toEqual(sent);
  expect(onFailure).not.toHaveBeenCalled();
});

it('tells who is asked back at the same time that there is a request to accept', async () => {
  const alert = jest.mocked(showAlert).mockClear();
  answers = {
    'request-buddy': { success: false },
    details: { user_profile_details: withBuddyState(stranger, 'requestReceived', 1) },
  };
  await changeBuddy(stranger, 'requestSent');
  await wait(5);
  expect(alert.mock.calls).toEqual([['', expect.stringMatching(/accept/)]]);
});

it('ends being a fan, whose answer tells nothing more', async () => {
  const onFailure = jest.fn();
  answers = { fan: { notification: false }, details: { user_profile_details: stranger } };
  await changeFan(withFan(stranger, true, 1), false, onFailure);
  expect(calls).toEqual(['POST fan-treatment']);
  expect(onFailure).not.toHaveBeenCalled();
});

it('believes the record, not whether there is somebody to push to', async () => {
  const onFailure = jest.fn();
  answers = { fan: { notification: false }, details: { user_profile_details: withFan(stranger, true, 1) } };
  await changeFan(stranger, true, onFailure);
  expect(calls).toEqual(['POST fan-treatment']);
  expect(onFailure).not.toHaveBeenCalled();
});

it('is no failure where only the load that follows is turned down', async () => {
  const onFailure = jest.fn();
  loadStatus = 429;
  await changeFan(stranger, true, onFailure);
  expect(calls).toEqual(['POST fan-treatment']);
  expect(onFailure).not.toHaveBeenCalled();
});

it('says so when the change fails', async () => {
  status = 500;
  const onFailure = jest.fn();
  await changeBuddy(stranger, 'requestSent', onFailure);
  expect(onFailure).toHaveBeenCalledTimes(1);
});

it('says of each press that it is not known, while nobody can tell what came of the first', async () => {
  status = 502;
  loadStatus = 429;
  const onFailure = jest.fn();
  await changeFan(stranger, true, onFailure);
  await changeFan(stranger, true, onFailure);
  expect(calls).toEqual(['POST fan-treatment']);
  expect(onFailure.mock.calls).toMatchObject([[{ kind: 'outcomeUnknown' }], [{ kind: 'outcomeUnknown' }]]);
});

it('turns nothing back that came after a look had told that it was not there', async () => {
  status = 502;
  const answered = globalThis.fetch;
  globalThis.fetch = (async (address: string, options: RequestInit) => {
    const answer = await answered(address, options);
    if (options.method === 'GET') loadStatus = 500;
    return answer;
  }) as typeof fetch;
  const onFailure = jest.fn();
  await changeFan(stranger, true, onFailure);
  expect(onFailure.mock.calls).toMatchObject([[{ kind: 'outcomeUnknown' }]]);

  globalThis.fetch = answered;
  status = loadStatus = 200;
  answers = { details: { user_profile_details: withFan(stranger, true, 1) } };
  await changeFan(stranger, true, onFailure);
  expect(calls).toEqual(['POST fan-treatment']);
});

it('tells the other of a request of which only the answer was lost', async () => {
  status = 502;
  answers = {
    details: { user_profile_details: withBuddyState(stranger, 'requestSent', 1) },
    token: { user_notif_token: { user_notif_token: 'device' } },
  };
  await changeBuddy(stranger, 'requestSent');
  await wait(5);
  expect(calls).toEqual(['POST request-buddy', 'POST send']);
});

it('withdraws a request that is pressed before the plus is answered, though the plus knew of none', async () => {
  const asked = withBuddyState(stranger, 'requestSent', 1);
  answers = { fan: { notification: true }, details: { user_profile_details: withFan(asked, true, 1) } };
  const looked = relationsFromInfo(5, { is_friend: false, is_fan: false }, 1);
  await Promise.all([changeFan(looked, true), changeBuddy(asked, 'none')]);
  expect(calls).toEqual(['POST fan-treatment', 'DELETE request-cancel-buddy']);
});

it('turns the fan relation over only when the back end does not have it so already, and in users alone', async () => {
  const fan = withFan(stranger, true, 1);
  const others = [
    { user_id: 5, story_id: 1 },
    { ...stranger, followings: [] },
  ];
  answers = { fan: { notification: true }, details: { user_profile_details: fan } };
  queryClient.setQueryData(['people'], [stranger, { buddy: stranger }, ...others]);
  await Promise.all([changeFan(stranger, true), changeFan(stranger, false), changeFan(stranger, true)]);
  expect(calls).toEqual(['POST fan-treatment']);
  expect(queryClient.getQueryData(['people'])).toEqual([fan, { buddy: fan }, ...others]);
});

it('learns from the viewer’s own lists how it stands with somebody whose profile is closed', async () => {
  const pivot = { budd_sender: 1, budd_receiver: 5 };
  const nobody = { followers: [], friends_invited: [], friends_accepted: [], invite_received: [], blocked: [] };
  const audience = [{ ...nobody, user_id: 1, followings: [{ user_id: 5 }], invite_sent: [{ user_id: 5, pivot }] }];
  answers = { details: { success: false, type: 'BLOCKED' }, audience: { audience } };
  queryClient.setQueryData(['people'], stranger);
  await changeBuddy(stranger, 'requestSent');
  await wait(5);
  const user = queryClient.getQueryData<typeof stranger>(['people'])!;
  expect([buddyState(user), isFan(user)]).toEqual(['requestSent', true]);
});
