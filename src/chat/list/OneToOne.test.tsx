import { fireEvent, render, screen } from '@testing-library/react-native';
import { withLocalBackEnd } from '../../../tests/localBackEnd';
import { openScreen } from '../../../tests/openScreen';
import { OneToOne } from './OneToOne';

jest.mock('@/header/Header', () => ({ Header: () => null }));
withLocalBackEnd();

it.each([
  ['Kim Delorme', 'a partner who is no buddy', 'kim'],
  ['Ben Whitaker', 'a buddy with a conversation', '@ben'],
])('the search finds %s once, %s', async (name, _who, search) => {
  await render(<OneToOne />, { wrapper: openScreen() });
  await screen.findByText(name);
  await fireEvent.changeText(screen.getByPlaceholderText('Rechercher'), search);
  expect(screen.getAllByText(name)).toHaveLength(1);
});
