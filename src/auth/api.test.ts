import { settings } from '@/platform/settings';
import { checkPasswordCode, confirmAddress, getUserIP } from './api';

it.each([
  { send: confirmAddress, code: '1/2?3', path: 'api/email/1%2F2%3F3' },
  { send: checkPasswordCode, code: '../x', path: 'api/password/..%2Fx' },
])('the code "$code" is encoded as one segment of the path', async ({ send, code, path }) => {
  const request = jest.spyOn(globalThis, 'fetch').mockResolvedValue(new Response('{"success":true}'));
  await send(code, new AbortController().signal);
  expect(request).toHaveBeenLastCalledWith(`${settings.API_URL}/${path}`, expect.anything());
});

it.each([
  { answer: '203.0.113.7\n', address: '203.0.113.7' },
  { answer: '2001:db8::7', address: '2001:db8::7' },
  { answer: '<html>Log in to this network</html>', address: null },
])('the IP service answers $answer: the address is $address', async ({ answer, address }) => {
  jest.spyOn(globalThis, 'fetch').mockResolvedValue(new Response(answer));
  expect(await getUserIP(new AbortController().signal).catch(() => null)).toBe(address);
});
