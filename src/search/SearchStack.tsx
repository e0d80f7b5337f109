import { createMaterialTopTabNavigator } from '@react-navigation/material-top-tabs';
import type { RouteParams } from '@/core/navigation/routes';
import { useTopTabs } from '@/core/ui/useTopTabs';
import { useInLanguage } from '@/i18n/i18n';
import { SearchAgora } from './SearchAgora';
import { SearchOpinion } from './SearchOpinion';
import { SearchPage } from './SearchPage';
import { SearchPeople } from './SearchPeople';

const Tabs =
  createMaterialTopTabNavigator<Pick<RouteParams, 'PeopleSearch' | 'OpinionSearch' | 'AgoraSearch' | 'PageSearch'>>();

export function SearchStack() {
  const inLanguage = useInLanguage();
  const topTabs = useTopTabs();
  return (
    <Tabs.Navigator screenOptions={topTabs}>
      <Tabs.Screen
        name="PeopleSearch"
        component={SearchPeople}
        options={{ title: inLanguage('Personnes', 'People') }}
      />
      <Tabs.Screen name="OpinionSearch" component={SearchOpinion} options={{ title: 'Opinions' }} />
      <Tabs.Screen name="AgoraSearch" component={SearchAgora} options={{ title: 'Agoras' }} />
      <Tabs.Screen name="PageSearch" component={SearchPage} options={{ title: 'Pages' }} />
    </Tabs.Navigator>
  );
}
