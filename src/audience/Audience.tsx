import { type RouteProp, useRoute } from '@react-navigation/native';
import { useState } from 'react';
import type { RouteParams } from '@/core/navigation/routes';
import { useSession } from '@/core/session/session';
import { Button } from '@/core/ui/Button';
import { Screen } from '@/core/ui/Screen';
import { useInLanguage } from '@/i18n/i18n';
import { AudienceSecondStack } from './AudienceSecondStack';
import { AudienceStack } from './AudienceStack';

export function Audience() {
  const inLanguage = useInLanguage();
  const { params } = useRoute<RouteProp<RouteParams, 'Audience'>>();
  const isOwn = useSession((state) => state.user.user_id === params.user_id);
  const [isPendingShown, setPendingShown] = useState(false);
  const { user_id } = params;
  return (
    <Screen title="Audience">
      {isOwn && <Button text={inLanguage('En attente', 'Pending')} onPress={() => setPendingShown(!isPendingShown)} />}
      {isPendingShown ? (
        <AudienceSecondStack initialParams={{ user_id }} />
      ) : (
        <AudienceStack initialParams={{ user_id, user: params }} />
      )}
    </Screen>
  );
}
