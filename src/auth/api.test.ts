import { settings } from '@/platform/settings';
import { checkPasswordCode, confirmAddress, getUserIP } from './api';

it.each([
  { ask: confirmAddress, code: '1/2?3', path: 'api/email/1%2F2%3F3' },
  { ask: checkPasswordCode, code: '../x', path: 'api/password/..%2Fx' },
])('whatever is typed as a code stays one segment: $path', async ({ ask, code, path }) => {
  const request = jest.spyOn(globalThis, 'fetch').mockResolvedValue(new Response('{"success":true}'));
  await ask(code, new AbortController().signal);
  expect(request).toHaveBeenLastCalledWith(`${settings.API_URL}/${path}`, expect.anything());
});

it.each([
  { answer: '203.0.113.7\n', taken: '203.0.113.7' },
  { answer: '2001:db8::7', taken: '2001:db8::7' },
  { answer: '<html>Log in to this network</html>', taken: null },
])('what the address service answers is taken only if it is an address: $answer', async ({ answer, taken }) => {
  jest.spyOn(globalThis, 'fetch').mockResolvedValue(new Response(answer));
  expect(await getUserIP(new AbortController().signal).catch(() => null)).toBe(taken);
});
