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

it('shows the first lines of what has no end, and opens all of it in parts that a phone can draw', async () => {
  await draw('\n'.repeat(3000));
  expect(lengths()).toEqual([7]);
  await fireEvent.press(screen.getByText('Lire plus'));
  expect(lengths().length).toBeGreaterThan(30);
  expect(Math.max(...lengths())).toBeLessThan(100);
  await fireEvent.press(screen.getByText('Lire moins'));
  expect(lengths()).toEqual([7]);
});

it('offers nothing to open where all is seen', async () => {
  await draw('Photographe à Abidjan.\n'.repeat(3));
  expect(screen.queryByText('Lire plus')).toBeNull();
});
