import { createMaterialTopTabNavigator, type MaterialTopTabBarProps } from '@react-navigation/material-top-tabs';
import type { RouteParams } from '@/core/navigation/routes';
import type { SearchCounts } from '@/core/records/search';
import { countedTab } from '@/core/ui/TabBarLabel';
import { TopTabBar } from '@/core/ui/TopTabBar';
import { topTabsProps, useTopTabs } from '@/core/ui/useTopTabs';
import { useInLanguage } from '@/i18n/i18n';
import { SearchTextContext } from './ResultList';
import { SearchAgora, SearchOpinion, SearchPage, SearchPeople } from './resultTabs';

const Tabs =
  createMaterialTopTabNavigator<Pick<RouteParams, 'PeopleSearch' | 'OpinionSearch' | 'AgoraSearch' | 'PageSearch'>>();

/** With four tabs of equal width, the longest title would be cut off next to a count of three digits. */
const scrollingBar = (bar: MaterialTopTabBarProps) => <TopTabBar {...bar} scrolls />;

type Props = {
  searched: string;
  counts: SearchCounts | undefined;
};

export function SearchStack({ searched, counts }: Props) {
  const inLanguage = useInLanguage();
  const topTabs = useTopTabs();

  return (
    <SearchTextContext value={searched}>
      <Tabs.Navigator {...topTabsProps} tabBar={scrollingBar} screenOptions={topTabs} backBehavior="none">
        <Tabs.Screen
          name="PeopleSearch"
          component={SearchPeople}
          options={countedTab(inLanguage('Personnes', 'People'), counts?.search_person)}
        />
        <Tabs.Screen
          name="OpinionSearch"
          component={SearchOpinion}
          options={countedTab('Opinions', counts?.search_opinion)}
        />
        <Tabs.Screen name="AgoraSearch" component={SearchAgora} options={countedTab('Agoras', counts?.search_agora)} />
        <Tabs.Screen name="PageSearch" component={SearchPage} options={countedTab('Pages', counts?.search_page)} />
      </Tabs.Navigator>
    </SearchTextContext>
  );
}
