import { createMaterialTopTabNavigator } from '@react-navigation/material-top-tabs';
import type { RouteParams } from '@/core/navigation/routes';
import { Screen } from '@/core/ui/Screen';
import { topTabsProps, useTopTabs } from '@/core/ui/useTopTabs';
import { Header } from '@/header/Header';
import { useText } from '@/i18n/i18n';
import { OpinionRandom } from './OpinionRandom';
import { OpinionRecent } from './OpinionRecent';
import { OpinionViral } from './OpinionViral';

const Tabs = createMaterialTopTabNavigator<Pick<RouteParams, 'OpinionRandom' | 'OpinionRecent' | 'OpinionViral'>>();

export function PublicTabStack() {
  const text = useText();
  const topTabs = useTopTabs();
  return (
    <Screen>
      <Header sourceFrom="Public" />
      <Tabs.Navigator {...topTabsProps} screenOptions={topTabs}>
        <Tabs.Screen name="OpinionRandom" component={OpinionRandom} options={{ title: text('opinion:forYou') }} />
        <Tabs.Screen
          name="OpinionRecent"
          component={OpinionRecent}
          initialParams={{ reload: false }} // the other tabs have no parameters
          options={{ title: text('opinion:recent') }}
        />
        <Tabs.Screen name="OpinionViral" component={OpinionViral} options={{ title: text('opinion:viral') }} />
      </Tabs.Navigator>
    </Screen>
  );
}
