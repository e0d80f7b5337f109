import { type RouteProp, useRoute } from '@react-navigation/native';
import { isGoneOrForbidden } from '@/core/api/ApiFailure';
import type { RouteParams } from '@/core/navigation/routes';
import { Screen } from '@/core/ui/Screen';
import { UnavailableAgora } from '../detail/UnavailableAgora';
import { useAgora } from '../queries';
import { AgoraHeader } from './AgoraHeader';
import { AgoraMembersTabs } from './AgoraMembersTabs';

/** The members and requests of one agora, in tabs. The route's parameters are shown until the agora is loaded. */
export function AgoraMembers() {
  const { params } = useRoute<RouteProp<RouteParams, 'AgoraMembers'>>();
  const { ago_id, memberCount, pendingCount } = params;
  const { data: agora, error } = useAgora(ago_id);
  if (isGoneOrForbidden(error)) return <UnavailableAgora />;
  return (
    <Screen>
      <AgoraHeader {...(agora ?? params)} />
      <AgoraMembersTabs
        key={ago_id}
        ago_id={ago_id}
        memberCount={agora?.users_count ?? memberCount}
        pendingCount={agora?.pending_users_count ?? pendingCount}
      />
    </Screen>
  );
}
