import type { RouteParams } from '@/core/navigation/routes';
import type { SearchCounts } from '@/core/records/search';
import { countedTab } from '@/core/ui/TabBarLabel';
import { createTopTabs } from '@/core/ui/topTabs';
import { useInLanguage } from '@/i18n/i18n';
import { SearchTextContext } from './ResultList';
import { SearchAgora, SearchOpinion, SearchPage, SearchPeople } from './resultTabs';

const Tabs = createTopTabs<Pick<RouteParams, 'PeopleSearch' | 'OpinionSearch' | 'AgoraSearch' | 'PageSearch'>>();

type Props = {
  searched: string;
  counts: SearchCounts | undefined;
};

export function SearchStack({ searched, counts }: Props) {
  const inLanguage = useInLanguage();

  return (
    <SearchTextContext value={searched}>
      {/* With four tabs of equal width, the longest title would be cut off next to a count of three digits. */}
      <Tabs.Navigator scrolls backBehavior="none">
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
