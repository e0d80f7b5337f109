import { StyleSheet } from 'react-native';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { Avatar } from '@/core/people/Avatar';
import { Circle } from '@/core/people/Circle';
import { useSession } from '@/core/session/session';
import { wp } from '@/core/theme/size';
import { background_opinion } from '@/core/ui/assets';
import { CountBadge } from '@/core/ui/CountBadge';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage } from '@/i18n/i18n';
import { useReceivedRequests } from './ownAudience';

/** Opens the signed-in user's profile. The badge counts the buddy requests that the user has received. */
export function OwnAvatar() {
  const inLanguage = useInLanguage();
  const { navigate } = useAppNavigation();
  const user = useSession((state) => state.user);
  const requests = useReceivedRequests();
  const { user_id, user_surname, user_name } = user;
  return (
    <Touch
      pressEffect="dim"
      aria-label={
        inLanguage('Mon profil', 'My profile') +
        (requests ? inLanguage(`, demandes reçues : ${requests}`, `, requests received: ${requests}`) : '')
      }
      onPress={() => navigate('Profil', { user_id, user_surname, user_name })}
      style={styles.target}
    >
      <Circle style={styles.circle}>
        <Avatar person={user} placeholder={background_opinion} />
      </Circle>
      <CountBadge count={requests} style={styles.badge} />
    </Touch>
  );
}

const styles = StyleSheet.create({
  target: { width: 54, alignItems: 'center', justifyContent: 'center' },
  circle: { width: wp(34), borderWidth: 1.5, padding: 1.5 },
  badge: { position: 'absolute', top: 0, right: 3 },
});
