import { ApiFailure } from '@/core/api/ApiFailure';
import { sendPushToUser } from '@/core/push/sendPushToUser';
import { fetchAgora, invite } from '../api';
import { inviteUserToJoin } from './inviteUserToJoin';

jest.mock('../api');
jest.mock('@/core/push/sendPushToUser');

const refused = new ApiFailure('refused', 'No');
const lost = new ApiFailure('timeout', 'Lost');

it.each([
  ['sent', null, 1, 'sent'],
  ['refused, from a member', refused, 1, 'pending'],
  ['refused, from a user who was removed from the agora', refused, 0, 'No'],
  ['lost', lost, 1, 'Outcome unknown'],
  ['refused, since the lost one has arrived', refused, 1, 'sent'],
] as const)('an invitation that is %s', async (_, failure, agm_status, outcome) => {
  jest.mocked(sendPushToUser).mockClear();
  jest.mocked(invite).mockClear();
  if (failure) jest.mocked(invite).mockRejectedValueOnce(failure);
  jest.mocked(fetchAgora).mockResolvedValue({ membership_status: { agm_status } } as never);
  const result = inviteUserToJoin({ ago_id: 7, ago_title: 'Foot' }, 2).catch((reason: Error) => reason.message);
  expect(await result).toBe(outcome);
  expect(invite).toHaveBeenCalledTimes(1);
  expect(sendPushToUser).toHaveBeenCalledTimes(outcome === 'sent' ? 1 : 0);
});
