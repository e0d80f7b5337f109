import { DeviceEventEmitter } from 'react-native';
import { onBack } from './onBack';

jest.mock('react-native/Libraries/Utilities/BackHandler', () =>
  jest.requireActual('react-native/Libraries/Utilities/BackHandler.android.js'),
);

test('a dialog closes before the screen that has come into view beneath it', () => {
  const asked: string[] = [];
  const press = () => DeviceEventEmitter.emit('hardwareBackPress');
  const endDialog = onBack(() => asked.push('dialog'), true);
  onBack(() => asked.push('screen'));
  press();
  endDialog();
  press();
  expect(asked).toEqual(['dialog', 'screen']);
});
