import { createMaterialTopTabNavigator } from '@react-navigation/material-top-tabs';
import type { RouteParams } from '@/core/navigation/routes';
import { useTopTabs } from '@/core/ui/useTopTabs';
import { useInLanguage } from '@/i18n/i18n';
import { Members } from './Members';
import { Pending } from './Pending';

const Tabs = createMaterialTopTabNavigator<Pick<RouteParams, 'Members' | 'Pending'>>();

export function AgoraMembersTabs({ initialParams }: { initialParams: RouteParams['Members'] }) {
  const inLanguage = useInLanguage();
  const topTabs = useTopTabs();
  return (
    <Tabs.Navigator screenOptions={topTabs}>
      <Tabs.Screen
        name="Members"
        component={Members}
        initialParams={initialParams}
        options={{ title: inLanguage('Membres', 'Members') }}
      />
      <Tabs.Screen
        name="Pending"
        component={Pending}
        initialParams={initialParams}
        options={{ title: inLanguage('Demandes', 'Requests') }}
      />
    </Tabs.Navigator>
  );
}
