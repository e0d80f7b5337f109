import { createNavigationContainerRef, NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render, screen } from '@testing-library/react-native';
import { DeviceEventEmitter } from 'react-native';
import type { RouteParams } from '@/core/navigation/routes';
import { openScreen } from '../../tests/openScreen';
import { ProfilUserName } from './ProfilUserName';

jest.mock('react-native/Libraries/Utilities/BackHandler', () =>
  jest.requireActual('react-native/Libraries/Utilities/BackHandler.android.js'),
);
jest.mock('./api', () => ({ fetchUserId: () => Promise.reject(new Error('Unknown username')) }));

test('going back from the link of an unknown user skips the empty story screen below', async () => {
  const container = createNavigationContainerRef<RouteParams>();
  const Stack = createNativeStackNavigator<RouteParams>();
  const config = { initialRouteName: 'StorySearch', screens: { ProfilUserName: 'profile/:user_username' } } as const;
  const getInitialURL = async () => 'vokari://profile/nobody';
  await render(
    <NavigationContainer<RouteParams> ref={container} linking={{ prefixes: ['vokari://'], config, getInitialURL }}>
      <Stack.Navigator>
        <Stack.Screen name="StorySearch">{() => null}</Stack.Screen>
        <Stack.Screen name="PublicStack">{() => null}</Stack.Screen>
        <Stack.Screen name="ProfilUserName" component={ProfilUserName} />
      </Stack.Navigator>
    </NavigationContainer>,
    { wrapper: openScreen() },
  );
  await screen.findByText('Go to Public');
  await act(async () => DeviceEventEmitter.emit('hardwareBackPress'));
  expect(container.getCurrentRoute()?.name).toBe('PublicStack');
});
