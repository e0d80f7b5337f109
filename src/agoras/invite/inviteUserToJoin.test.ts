import { ApiFailure } from '@/core/api/ApiFailure';
import { sendPushToUser } from '@/core/push/sendPushToUser';
import { fetchAgora, invite } from '../api';
import { inviteUserToJoin } from './inviteUserToJoin';

jest.mock('../api');
jest.mock('@/core/push/sendPushToUser');

const refusal = new ApiFailure('refused', 'No');
const timeout = new ApiFailure('timeout', 'Lost');

const setInviterIsMember = (isMember: boolean) =>
  jest.mocked(fetchAgora).mockResolvedValue({ membership_status: isMember ? { agm_status: 1 } : null } as never);

/** Sends one invitation, which fails if a failure is given. Resolves with the outcome or the error's message. */
async function sendInvitation(failure?: ApiFailure) {
  jest.mocked(sendPushToUser).mockClear();
  jest.mocked(invite).mockClear();
  if (failure) jest.mocked(invite).mockRejectedValueOnce(failure);
  const outcome = await inviteUserToJoin({ ago_id: 7, ago_title: 'Foot' }, 2).catch((reason: Error) => reason.message);
  expect(invite).toHaveBeenCalledTimes(1);
  expect(sendPushToUser).toHaveBeenCalledTimes(outcome === 'sent' ? 1 : 0);
  return outcome;
}

beforeEach(() => setInviterIsMember(true));

it('sends an invitation', async () => expect(await sendInvitation()).toBe('sent'));

it('reports that the user was invited before if the server refuses', async () =>
  expect(await sendInvitation(refusal)).toBe('pending'));

it('fails if the server refuses because the inviting user was removed from the agora', async () => {
  setInviterIsMember(false);
  expect(await sendInvitation(refusal)).toBe('No');
});

it('reports a success if the server refuses after an attempt whose answer was lost', async () => {
  expect(await sendInvitation(timeout)).toBe('Outcome unknown');
  expect(await sendInvitation(refusal)).toBe('sent');
});
