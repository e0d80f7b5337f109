import { fireEvent, render, screen } from '@testing-library/react-native';
import { loadBuddies } from '@/audience/loadRelations';
import { clearCache } from '@/core/cache/queryClient';
import type { FlatUserRow } from '@/core/records/profile';
import { openScreen } from '../../tests/openScreen';
import { fetchBuddies, useBuddies } from './fetchBuddies';
import { NoBuddyFound } from './NoBuddyFound';

jest.mock('@/audience/loadRelations');
beforeEach(clearCache);

function Found() {
  return useBuddies(true).length > 0 ? null : <NoBuddyFound text="Aucun résultat" />;
}

test('the app says that there is nobody only once the buddies are loaded', async () => {
  let fail = (_reason: Error) => {};
  jest.mocked(loadBuddies).mockReturnValueOnce(new Promise((_, reject) => (fail = reject)));
  await render(<Found />, { wrapper: openScreen() });
  await screen.findByLabelText('Chargement');
  expect(screen.queryByText('Aucun résultat')).toBeNull();
  fail(new Error('Offline'));
  await screen.findByText('Le chargement a échoué.');
  jest.mocked(loadBuddies).mockResolvedValueOnce([]);
  await fireEvent.press(screen.getByText('Réessayer'));
  await screen.findByText('Aucun résultat');
});

test('the buddies are loaded to the end after the user has closed the search', async () => {
  let answer = (_buddies: FlatUserRow[]) => {};
  jest.mocked(loadBuddies).mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  const { unmount } = await render(<Found />, { wrapper: openScreen() });
  const loaded = fetchBuddies();
  await unmount();
  answer([]);
  await expect(loaded).resolves.toBe(0);
});
