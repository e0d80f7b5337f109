import { type RouteProp, useRoute } from '@react-navigation/native';
import { useMove } from '@/core/navigation/move';
import type { RouteParams } from '@/core/navigation/routes';
import { useSession } from '@/core/session/session';
import { IconButton } from '@/core/ui/IconButton';
import { Placeholder } from '@/core/ui/Placeholder';
import { Screen } from '@/core/ui/Screen';
import { useInLanguage } from '@/i18n/i18n';

export function Profil() {
  const inLanguage = useInLanguage();
  const { navigate } = useMove();
  const { params } = useRoute<RouteProp<RouteParams, 'Profil'>>();
  const viewer = useSession((state) => state.user);
  const title = inLanguage('Profil', 'Profile');
  const settings = Number(params.user_id) === viewer.user_id && (
    <IconButton name="settings" label={inLanguage('Paramètres', 'Settings')} onPress={() => navigate('ProfilParam')} />
  );
  return (
    <Screen title={title} right={settings}>
      <Placeholder title={title} form="part" />
    </Screen>
  );
}
