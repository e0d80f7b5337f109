import { render } from '@testing-library/react-native';
import { DateDialog } from './datePicker';

const mockOpen = jest.fn();
jest.mock('./device', () => ({ device: { os: 'android' } }));
jest.mock('@react-native-community/datetimepicker', () => ({
  DateTimePickerAndroid: { open: (props: object) => mockOpen(props), dismiss: async () => true },
}));

test("Android's calendar opens on the given day, although it applies today's UTC offset to old dates", async () => {
  const value = new Date('1978-07-01T00:00');
  await render(<DateDialog open value={value} language="fr" onConfirm={() => {}} onCancel={() => {}} />);
  const passed: Date = mockOpen.mock.lastCall![0].value;
  // Summer time may move the day by an hour in either direction.
  const days = [-1, 1].map((hours) => new Date(passed.getTime() + hours * 3_600_000).toDateString());
  expect(days).toEqual([value.toDateString(), value.toDateString()]);
});
