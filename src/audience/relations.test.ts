import { session } from '@/core/session/session';
import type { BuddyState } from './relationState';
import { relatedOf, withBuddyState, withFan } from './relationState';
import { changeBuddy, changeFan, toggleBlock } from './relations';

let calls: string[];
let status: number;

beforeEach(() => {
  calls = [];
  status = 200;
  session.dispatch({ type: 'RESTORE_TOKEN', payload: 'token' });
  globalThis.fetch = (async (address: string, { method }: RequestInit) => {
    if (!address.includes('token')) calls.push(`${method} ${address.split('/').at(-1)}`);
    return { status, text: async () => '{"success":true}' };
  }) as unknown as typeof fetch;
});

const stranger = relatedOf(5, { is_friend: false, is_fan: false }, 1);

it.each<[BuddyState, BuddyState, string[]]>([
  ['none', 'asked', ['POST request-buddy']],
  ['asked', 'none', ['DELETE request-cancel-buddy']],
  ['asks', 'buddies', ['POST approve-request-buddy']],
  ['asks', 'none', ['POST refuse-buddy-invitation']],
  ['buddies', 'none', ['DELETE delete-buddy']],
  ['buddies', 'buddies', []], // answered already
])('leads from "%s" to "%s" by %j', async (from, to, sent) => {
  const onFailure = jest.fn();
  await changeBuddy(withBuddyState(stranger, from, 1), to, onFailure);
  expect(calls).toEqual(sent);
  expect(onFailure).not.toHaveBeenCalled();
});

it('ends being a fan, whose answer tells nothing more', async () => {
  const onFailure = jest.fn();
  await changeFan(withFan(stranger, true, 1), false, onFailure);
  expect(calls).toEqual(['POST fan-treatment']);
  expect(onFailure).not.toHaveBeenCalled();
});

it('says so when the change fails', async () => {
  status = 500;
  const onFailure = jest.fn();
  await changeBuddy(stranger, 'asked', onFailure);
  expect(onFailure).toHaveBeenCalledTimes(1);
});

it('turns a block over once, however often it is pressed before the answer', async () => {
  await Promise.all([toggleBlock(5), toggleBlock(5), toggleBlock(6)]);
  await toggleBlock(5);
  expect(calls).toHaveLength(3);
});
