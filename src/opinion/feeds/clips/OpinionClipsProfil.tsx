import { type RouteProp, useRoute } from '@react-navigation/native';
import type { RouteParams } from '@/core/navigation/routes';
import { fullName } from '@/core/people/person';
import { useText } from '@/i18n/i18n';
import { ClipPager } from './ClipPager';

export function OpinionClipsProfil() {
  const { params } = useRoute<RouteProp<RouteParams, 'OpinionClipsProfil'>>();
  const text = useText();
  const name = fullName(params);
  return (
    <ClipPager
      key={params.user_id}
      user_id={params.user_id}
      title={`${name} Clips`}
      emptyText={`${text('opinion:noClipAvailableFor')}\n${name}`}
    />
  );
}
