import { fetch, type NetInfoState } from '@react-native-community/netinfo';
import { isOnline } from './network';

/** As Android tells them. */
test.each([
  ['wifi', true, true],
  ['none', false, false],
  ['unknown', false, true], // a satellite, a cable, and the moment before it knows
])('a phone whose network is "%s" (connected: %s) is online: %s', async (type, isConnected, answer) => {
  jest.mocked(fetch).mockResolvedValueOnce({ type, isConnected } as NetInfoState);
  expect(await isOnline()).toBe(answer);
});
