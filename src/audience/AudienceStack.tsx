import { createMaterialTopTabNavigator } from '@react-navigation/material-top-tabs';
import type { RouteParams } from '@/core/navigation/routes';
import { useTopTabs } from '@/core/ui/useTopTabs';
import { useInLanguage } from '@/i18n/i18n';
import { AudienceBuddy } from './AudienceBuddy';
import { AudienceFan } from './AudienceFan';
import { AudienceFanOf } from './AudienceFanOf';

const Tabs = createMaterialTopTabNavigator<Pick<RouteParams, 'AudienceBuddy' | 'AudienceFan' | 'AudienceFanOf'>>();

export function AudienceStack({ initialParams }: { initialParams: RouteParams['AudienceBuddy'] }) {
  const inLanguage = useInLanguage();
  const topTabs = useTopTabs();
  return (
    <Tabs.Navigator screenOptions={topTabs}>
      <Tabs.Screen
        name="AudienceBuddy"
        component={AudienceBuddy}
        initialParams={initialParams}
        options={{ title: inLanguage('Potes', 'Buddies') }}
      />
      <Tabs.Screen
        name="AudienceFan"
        component={AudienceFan}
        initialParams={initialParams}
        options={{ title: 'Fans' }}
      />
      <Tabs.Screen
        name="AudienceFanOf"
        component={AudienceFanOf}
        initialParams={initialParams}
        options={{ title: inLanguage('Fan de', 'Fan of') }}
      />
    </Tabs.Navigator>
  );
}
