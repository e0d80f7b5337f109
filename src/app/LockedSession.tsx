import { useQuery } from '@tanstack/react-query';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/core/ui/Button';
import { FailedState } from '@/core/ui/FailedState';
import { Loading } from '@/core/ui/Loading';
import { useInLanguage, useText } from '@/i18n/i18n';
import { hideSplash } from '@/platform/app';
import { signOutOrAlert } from '@/settings/signOutOrAlert';
import { restoreLastSession } from './bootstrap';

const restoredSession = {
  queryKey: ['restored-session'],
  queryFn: () => restoreLastSession().then(() => true),
  retry: false,
  refetchInterval: 2000,
  refetchOnWindowFocus: 'always',
} as const;

/**
 * Shown instead of all screens while the phone's secure storage can't be read, as on an iPhone that is still locked.
 * The storage may also be broken permanently, so the user can sign out here.
 */
export function LockedSession() {
  const text = useText();
  const inLanguage = useInLanguage();
  const { errorUpdateCount, refetch } = useQuery(restoredSession);
  return (
    <View style={styles.screen} onLayout={hideSplash}>
      {errorUpdateCount < 3 ? (
        <Loading />
      ) : (
        <FailedState
          text={inLanguage(
            'Votre téléphone ne donne pas accès à votre session pour le moment.',
            'Your phone does not give access to your session at the moment.',
          )}
          onRetry={() => void refetch()}
        >
          <Button variant="plain" text={text('profilParam:logout')} onPress={signOutOrAlert} />
        </FailedState>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 } });
