import { fireEvent, render, screen } from '@testing-library/react-native';
import { showAlert } from '@/platform/dialogs';
import { RelationButton } from './RelationButton';

jest.mock('@/platform/dialogs');

it('shows a failure', async () => {
  await render(<RelationButton text="First" onPress={() => Promise.reject(new Error())} />);
  await fireEvent.press(screen.getByRole('button', { name: 'First' }));
  expect(showAlert).toHaveBeenCalledTimes(1);
});
