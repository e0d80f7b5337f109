import { settings } from '@/platform/settings';
import { checkPasswordCode, confirmAddress } from './api';

it.each([
  { ask: confirmAddress, code: '1/2?3', path: 'api/email/1%2F2%3F3' },
  { ask: checkPasswordCode, code: '../x', path: 'api/password/..%2Fx' },
])('whatever is typed as a code stays one segment: $path', async ({ ask, code, path }) => {
  const request = jest.spyOn(globalThis, 'fetch').mockResolvedValue(new Response('{"success":true}'));
  await ask(code, new AbortController().signal);
  expect(request).toHaveBeenLastCalledWith(`${settings.API_URL}/${path}`, expect.anything());
});
