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
  { outcome: 'succeeded', failure: undefined, alert: ['', expect.stringMatching(/cette personne est bloquée/)] },
  {
    outcome: 'may have succeeded',
    failure: new ApiFailure('outcomeUnknown', ''),
    alert: [expect.anything(), expect.stringMatching(/on ne sait pas/)],
  },
  { outcome: 'failed', failure: new ApiFailure('refused', ''), alert: null }, // nobody is blocked, as the user wanted
])('the alert after a late "Cancel" of a block that $outcome', async ({ failure, alert }) => {
  jest.mocked(showAlert).mockClear();
  let answer = () => {};
  const request = new Promise<void>((resolve, reject) => {
    answer = failure ? () => reject(failure) : resolve;
  });
  jest.mocked(block).mockReturnValue(request);
  await render(<BlockDialog user_id={5} title="Sure?" open onClose={() => {}} sourceFrom="Profil/block" />, {
    wrapper: openScreen(),
  });
  await fireEvent.press(screen.getByRole('button', { name: 'Confirmer' }));
  await fireEvent.press(screen.getByRole('button', { name: 'Annuler' }));
  await act(async () => answer());
  expect(jest.mocked(showAlert).mock.calls).toEqual(alert ? [alert] : []);
  expect(mockNavigate).not.toHaveBeenCalled();
});
