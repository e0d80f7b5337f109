import { fetch, type NetInfoState } from '@react-native-community/netinfo';
import { isOnline } from './network';

/** States as Android reports them. */
test.each([
  ['wifi', true, true],
  ['none', false, false],
  ['unknown', false, true], // a satellite, a cable, or not determined yet
])('a phone with the network "%s" (connected: %s) counts as online: %s', async (type, isConnected, answer) => {
  jest.mocked(fetch).mockResolvedValueOnce({ type, isConnected } as NetInfoState);
  expect(await isOnline()).toBe(answer);
});
