import { type RouteProp, useRoute } from '@react-navigation/native';
import { isGoneOrForbidden } from '@/core/api/ApiFailure';
import type { RouteParams } from '@/core/navigation/routes';
import { Screen } from '@/core/ui/Screen';
import { useInLanguage } from '@/i18n/i18n';
import { UnavailableAgora } from '../detail/UnavailableAgora';
import { useAgora } from '../queries';
import { MembersPending } from './MembersPending';

/** The received requests to join an agora. Opened by a link. */
export function InvitationReceived() {
  const { ago_id } = useRoute<RouteProp<RouteParams, 'InvitationReceived'>>().params;
  const inLanguage = useInLanguage();
  const { data: agora, error } = useAgora(ago_id);
  if (isGoneOrForbidden(error)) return <UnavailableAgora />;
  const title = agora?.ago_title;
  const requests = inLanguage('Demandes', 'Requests');

  return (
    <Screen title={title ? `${title} - ${requests}` : requests}>
      <MembersPending key={ago_id} ago_id={ago_id} />
    </Screen>
  );
}
