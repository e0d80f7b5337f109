import { call } from '@/core/api/call';
import { loadThreadPage, loadUnreadMessages } from './api';

jest.mock('@/core/api/call');

// Strict, since the app deletes a blocked conversation.
test.each([
  [true, true],
  [1, true],
  ['1', true],
  ['true', true],
  [false, false],
  [0, false],
  ['0', false],
  ['false', false],
  [[], false],
  [{}, false],
  [undefined, false],
])('user_blocked %j means blocked: %j', async (user_blocked, isBlocked) => {
  jest.mocked(call).mockResolvedValue({ user_blocked, messages: { data: [] } });
  expect((await loadThreadPage(2, 1)).isBlocked).toBe(isBlocked);
  jest.mocked(call).mockResolvedValue({ user_blocked, messages: [] });
  expect((await loadUnreadMessages(2, {})).isBlocked).toBe(isBlocked);
});
