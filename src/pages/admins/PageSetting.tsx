import { type RouteProp, useRoute } from '@react-navigation/native';
import type { RouteParams } from '@/core/navigation/routes';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { Screen } from '@/core/ui/Screen';
import { useText } from '@/i18n/i18n';
import { EntryRow } from '../EntryRow';

export function PageSetting() {
  const { user_id } = useRoute<RouteProp<RouteParams, 'PageSetting'>>().params;
  const text = useText();
  const { navigate } = useAppNavigation();
  return (
    <Screen title={text('profilParam:pageSetting')} scroll>
      <EntryRow
        icon={{ name: 'user-plus' }}
        title={text('profilParam:inviteAnAdministrator')}
        description={text('profilParam:inviteAnAdministratorDesc')}
        onPress={() => navigate('AddAdminPage', { user_id })}
      />
      <EntryRow
        icon={{ name: 'mail' }}
        title={text('profilParam:listOfModerationRequests')}
        description={text('profilParam:listOfModerationRequestsDesc')}
        onPress={() => navigate('AdminRequests')} // the user's invitations to administer any page
      />
    </Screen>
  );
}
