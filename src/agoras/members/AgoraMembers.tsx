import { type RouteProp, useRoute } from '@react-navigation/native';
import type { RouteParams } from '@/core/navigation/routes';
import { Screen } from '@/core/ui/Screen';
import { AgoraMembersTabs } from './AgoraMembersTabs';

export function AgoraMembers() {
  const { params } = useRoute<RouteProp<RouteParams, 'AgoraMembers'>>();
  return (
    <Screen title={params.ago_title}>
      <AgoraMembersTabs initialParams={params} />
    </Screen>
  );
}
