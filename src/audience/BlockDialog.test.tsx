import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { ApiFailure } from '@/core/api/ApiFailure';
import { showAlert } from '@/platform/dialogs';
import { openScreen } from '../../tests/openScreen';
import { BlockDialog } from './BlockDialog';
import { block } from './muteAndBlock';

const mockNavigate = jest.fn();
jest.mock('@/core/navigation/useAppNavigation', () => ({ useAppNavigation: () => ({ navigate: mockNavigate }) }));
jest.mock('@/platform/dialogs');
jest.mock('./muteAndBlock');

it.each([
  ['was done', undefined, [['', expect.stringMatching(/cette personne est bloquée/)]]],
  ['is unknown', new ApiFailure('outcomeUnknown', ''), [[expect.anything(), expect.stringMatching(/on ne sait pas/)]]],
  ['has failed', new ApiFailure('refused', ''), []],
])('after a late "Cancel", the user learns if the block %s', async (_, failure, alerts) => {
  jest.mocked(showAlert).mockClear();
  let answer = () => {};
  const answered = new Promise<void>((resolve, reject) => (answer = () => (failure ? reject(failure) : resolve())));
  jest.mocked(block).mockReturnValue(answered);
  await render(<BlockDialog user_id={5} title="Sure?" open onClose={() => {}} sourceFrom="Profil/block" />, {
    wrapper: openScreen(),
  });
  await fireEvent.press(screen.getByRole('button', { name: 'Confirmer' }));
  await fireEvent.press(screen.getByRole('button', { name: 'Annuler' }));
  await act(async () => answer());
  expect(jest.mocked(showAlert).mock.calls).toEqual(alerts);
  expect(mockNavigate).not.toHaveBeenCalled();
});
