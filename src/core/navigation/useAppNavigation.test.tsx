import {
  BaseNavigationContainer,
  createNavigationContainerRef,
  createNavigatorFactory,
  StackRouter,
  TabRouter,
  useNavigationBuilder,
} from '@react-navigation/native';
import { act, render } from '@testing-library/react-native';
import { useEffect } from 'react';
import { type AppNavigation, useAppNavigation } from './useAppNavigation';

/** A navigator that only renders its screens. */
const navigatorOf = (router: typeof StackRouter | typeof TabRouter) =>
  createNavigatorFactory(function Navigator(props: Parameters<typeof useNavigationBuilder>[1]) {
    const { state, descriptors, NavigationContent } = useNavigationBuilder(
      router as typeof StackRouter,
      props as never,
    );
    return <NavigationContent>{state.routes.map(({ key }) => descriptors[key]?.render())}</NavigationContent>;
  })();
const [Stack, Tabs] = [navigatorOf(StackRouter), navigatorOf(TabRouter)];

let navigation: AppNavigation;
function Feed() {
  const appNavigation = useAppNavigation();
  useEffect(() => void (navigation = appNavigation));
  return null;
}
const Empty = () => null;
/** The first screen of the stack. `navigation` belongs to its second tab. */
const Feeds = () => (
  <Tabs.Navigator initialRouteName="Recent">
    <Tabs.Screen name="ForYou" component={Empty} />
    <Tabs.Screen name="Recent" component={Feed} />
  </Tabs.Navigator>
);

async function startApp() {
  const app = createNavigationContainerRef();
  await render(
    <BaseNavigationContainer ref={app}>
      <Stack.Navigator>
        <Stack.Screen name="Feeds" component={Feeds} />
        <Stack.Screen name="Profil" component={Empty} />
      </Stack.Navigator>
    </BaseNavigationContainer>,
  );
  return app;
}

it('opens a screen once though the button is pressed three times', async () => {
  const app = await startApp();
  await act(async () => {
    navigation.push('Profil', { user_id: 1 });
    navigation.push('Profil', { user_id: 1 });
  });
  await act(async () => navigation.push('Profil', { user_id: 1 }));
  expect(app.getRootState()?.routes).toMatchObject([{ name: 'Feeds' }, { name: 'Profil' }]);
});

it('`replaceUnlessFirst` pushes above the first screen of a stack, and replaces any other screen', async () => {
  const app = await startApp();
  const profileOf = (user_id: string) => ({ name: 'Profil', params: { user_id } });
  await act(async () => navigation.replaceUnlessFirst('Profil', { user_id: '1' }));
  expect(app.getRootState()?.routes).toMatchObject([{ name: 'Feeds' }, profileOf('1')]);
  await act(async () => navigation.replaceUnlessFirst('Profil', { user_id: '2' }));
  expect(app.getRootState()?.routes).toMatchObject([{ name: 'Feeds' }, profileOf('2')]);
});
