import { DeviceEventEmitter } from 'react-native';
import { onBack } from './onBack';

jest.mock('react-native/Libraries/Utilities/BackHandler', () =>
  jest.requireActual('react-native/Libraries/Utilities/BackHandler.android.js'),
);

test('the back button closes a dialog before the screen that has opened behind it', () => {
  const called: string[] = [];
  const press = () => DeviceEventEmitter.emit('hardwareBackPress');
  const unsubscribeDialog = onBack(() => called.push('dialog'), { isOverlay: true });
  onBack(() => called.push('screen'));
  press();
  unsubscribeDialog();
  press();
  expect(called).toEqual(['dialog', 'screen']);
});
