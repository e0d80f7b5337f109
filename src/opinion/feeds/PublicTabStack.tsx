import type { RouteParams } from '@/core/navigation/routes';
import { Screen } from '@/core/ui/Screen';
import { createTopTabs } from '@/core/ui/topTabs';
import { Header } from '@/header/Header';
import { useText } from '@/i18n/i18n';
import { OpinionRandom } from './OpinionRandom';
import { OpinionRecent } from './OpinionRecent';
import { OpinionViral } from './OpinionViral';

const Tabs = createTopTabs<Pick<RouteParams, 'OpinionRandom' | 'OpinionRecent' | 'OpinionViral'>>();

export function PublicTabStack() {
  const text = useText();
  return (
    <Screen>
      <Header sourceFrom="Public" />
      <Tabs.Navigator>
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
