import { type RouteProp, useRoute } from '@react-navigation/native';
import type { RouteParams } from '@/core/navigation/routes';
import { useText } from '@/i18n/i18n';
import { Feed } from './Feed';

export function OpinionRecent() {
  const { params } = useRoute<RouteProp<RouteParams, 'OpinionRecent'>>();
  const text = useText();
  return <Feed name="Recent" reload={params?.reload} loadingText={text('opinion:loadingRecent')} />;
}
