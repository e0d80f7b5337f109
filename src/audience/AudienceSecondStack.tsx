import { createMaterialTopTabNavigator } from '@react-navigation/material-top-tabs';
import type { RouteParams } from '@/core/navigation/routes';
import { useTopTabs } from '@/core/ui/useTopTabs';
import { useInLanguage } from '@/i18n/i18n';
import { AudienceBlocked } from './AudienceBlocked';
import { AudienceMuted } from './AudienceMuted';
import { AudienceReceived } from './AudienceReceived';
import { AudienceSent } from './AudienceSent';

const Tabs =
  createMaterialTopTabNavigator<
    Pick<RouteParams, 'AudienceReceived' | 'AudienceSent' | 'AudienceBlocked' | 'AudienceMuted'>
  >();

export function AudienceSecondStack({ initialParams }: { initialParams: RouteParams['AudienceReceived'] }) {
  const inLanguage = useInLanguage();
  const topTabs = useTopTabs();
  return (
    <Tabs.Navigator screenOptions={topTabs}>
      <Tabs.Screen
        name="AudienceReceived"
        component={AudienceReceived}
        initialParams={initialParams}
        options={{ title: inLanguage('Reçues', 'Received') }}
      />
      <Tabs.Screen
        name="AudienceSent"
        component={AudienceSent}
        initialParams={initialParams}
        options={{ title: inLanguage('Envoyées', 'Sent') }}
      />
      <Tabs.Screen
        name="AudienceBlocked"
        component={AudienceBlocked}
        initialParams={initialParams}
        options={{ title: inLanguage('Bloqué(s)', 'Blocked') }}
      />
      <Tabs.Screen
        name="AudienceMuted"
        component={AudienceMuted}
        initialParams={initialParams}
        options={{ title: inLanguage('Masqués', 'Muted') }}
      />
    </Tabs.Navigator>
  );
}
