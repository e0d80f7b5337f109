import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { createNavigationContainerRef, NavigationContainer } from '@react-navigation/native';
import { act, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { enableFreeze } from 'react-native-screens';
import { createStore } from 'zustand/vanilla';
import { useStore } from 'zustand';
import { freezeWhenHidden } from './freeze';

const Tabs = createBottomTabNavigator<{ Home: undefined; Chat: undefined }>();
const navigation = createNavigationContainerRef<{ Home: undefined; Chat: undefined }>();
const unread = createStore(() => 0);

const Home = () => <Text>Ben</Text>;
const Chat = () => <Text>{`${useStore(unread)} unread`}</Text>;

/** For each tab, whether the phone shows it. */
const shown = () =>
  screen.container.queryAll(({ type }) => type === 'RNSScreen').map(({ props }) => props.activityState === 2);

test('a hidden tab doesn’t render, and quick switching leaves only the chosen tab visible', async () => {
  jest.useFakeTimers();
  enableFreeze(true);
  await render(
    <NavigationContainer ref={navigation}>
      <Tabs.Navigator screenLayout={freezeWhenHidden} screenOptions={{ freezeOnBlur: false }} tabBar={() => null}>
        <Tabs.Screen name="Home" component={Home} />
        <Tabs.Screen name="Chat" component={Chat} />
      </Tabs.Navigator>
    </NavigationContainer>,
  );
  const open = (name: 'Home' | 'Chat') => act(() => navigation.navigate(name));
  const wait = () => act(() => jest.advanceTimersByTime(100));
  await open('Chat');
  await open('Home');
  await wait();
  await act(() => unread.setState(1));
  expect(screen.getByText('0 unread', { includeHiddenElements: true })).toBeTruthy();

  await open('Chat');
  expect(screen.getByText('1 unread')).toBeVisible();
  await open('Home');
  await wait();
  expect(shown()).toEqual([true, false]);
});
