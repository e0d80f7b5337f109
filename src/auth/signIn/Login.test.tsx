import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { changeLanguage } from '@/i18n/i18n';
import { withLocalBackEnd } from '../../../tests/localBackEnd';
import { openScreen } from '../../../tests/openScreen';
import { Login } from './Login';

withLocalBackEnd();

test('the password that the app has emptied is not reported as missing', async () => {
  changeLanguage('en');
  const listeners: [event: string, listener: () => void][] = [];
  const emit = (event: string) =>
    act(() => listeners.filter(([name]) => name === event).forEach(([, listener]) => listener()));
  const addListener = (...entry: (typeof listeners)[number]) => {
    listeners.push(entry);
    return () => {};
  };
  await render(<Login />, { wrapper: openScreen({ addListener, navigate() {}, isFocused: () => true }) });
  const password = screen.getByPlaceholderText('Password');
  await fireEvent.changeText(password, 'wrong');
  await fireEvent.press(screen.getByText(/^Forgot/));
  await fireEvent(password, 'blur'); // on a phone, when the next screen covers the field
  expect(screen.getByText(/^Please fill/)).toBeTruthy();
  await emit('blur');
  await emit('focus');
  expect(screen.queryByText(/^Please fill/)).toBeNull();
});
