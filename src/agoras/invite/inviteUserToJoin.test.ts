import { ApiFailure } from '@/core/api/ApiFailure';
import { sendPushToUser } from '@/core/push/sendPushToUser';
import { invite } from '../api';
import { inviteUserToJoin } from './inviteUserToJoin';

jest.mock('../api');
jest.mock('@/core/push/sendPushToUser');
jest.mock('@/core/api/retry', () => jest.requireActual('../../../tests/atOnce'));

const lost = new ApiFailure('timeout', 'Lost');
const refused = new ApiFailure('refused', 'No');

it.each([
  ['one whose answer was lost', [lost, lost, refused], 'sent'],
  ['one that was lost itself', [lost, null], 'sent'],
  ['an earlier one', [refused], 'pending'],
])('tells %s from a second invitation, and sends the push of a new one alone', async (_, answers, outcome) => {
  jest.mocked(sendPushToUser).mockClear();
  for (const answer of answers) {
    if (answer) jest.mocked(invite).mockRejectedValueOnce(answer);
    else jest.mocked(invite).mockResolvedValueOnce({ success: true } as never);
  }
  expect(await inviteUserToJoin({ ago_id: 7, ago_title: 'Foot' }, 2)).toBe(outcome);
  expect(sendPushToUser).toHaveBeenCalledTimes(outcome === 'sent' ? 1 : 0);
});
