import { fireEvent, render, screen } from '@testing-library/react-native';
import { openScreen } from '../../../tests/openScreen';
import { Text } from '../ui/Text';
import { LongText } from './LongText';

const lengths = () => screen.getAllByTestId('part').map(({ props }) => props.children.length);
const draw = (text: string) =>
  render(
    <LongText text={text} lines={7}>
      {(part) => <Text testID="part">{part}</Text>}
    </LongText>,
    { wrapper: openScreen() },
  );

it('shows the first lines of a very long text, and expands it in parts that a phone can render', async () => {
  await draw('mot\n'.repeat(3000));
  const collapsed = lengths();
  expect(screen.getByText(/^(mot ){7}…$/)).toBeTruthy();
  await fireEvent.press(screen.getByText('Lire plus'));
  expect(lengths().length).toBeGreaterThan(30);
  expect(Math.max(...lengths())).toBeLessThan(100 * 4);
  await fireEvent.press(screen.getByText('Lire moins'));
  expect(lengths()).toEqual(collapsed);
});

it.each([3, 9])('has no "read more" button if that would hide only a few lines: %i lines', async (lines) => {
  await draw('Photographe à Abidjan.\n'.repeat(lines));
  expect(screen.queryByText('Lire plus')).toBeNull();
});
