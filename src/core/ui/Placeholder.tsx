import { StyleSheet } from 'react-native';
import { useInLanguage } from '@/i18n/i18n';
import { useMove } from '../navigation/move';
import { session } from '../session/session';
import type { ProfileDetails } from '../records/profile';
import { EmptyState } from './EmptyState';
import { IconButton } from './IconButton';
import { Screen } from './Screen';

type Props = {
  title: string;
  /** `start`: the first screen of a tab, with the way to the settings. `part`: inside another screen, without a tool bar. */
  form?: 'detail' | 'start' | 'part';
};

/** Stands where a screen is not built yet. */
export function Placeholder({ title, form = 'detail' }: Props) {
  const inLanguage = useInLanguage();
  const { navigate } = useMove();
  const openSettings = () => {
    const { user } = session.state();
    navigate('ProfilParam', { user_id: user.user_id, userProfileInfo: user as ProfileDetails });
  };
  const settings = (
    <IconButton
      name="settings"
      label={inLanguage('Paramètres', 'Settings')}
      onPress={openSettings}
      style={styles.end}
    />
  );
  const content = <EmptyState text={inLanguage('Bientôt ici.', 'Coming soon.')} title={title} />;
  if (form === 'detail') return <Screen title={title}>{content}</Screen>;
  return (
    <Screen>
      {form === 'start' && settings}
      {content}
    </Screen>
  );
}

const styles = StyleSheet.create({ end: { alignSelf: 'flex-end' } });
