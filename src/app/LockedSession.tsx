import { useQuery } from '@tanstack/react-query';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/core/ui/Button';
import { FailedState } from '@/core/ui/FailedState';
import { Loading } from '@/core/ui/Loading';
import { useInLanguage, useText } from '@/i18n/i18n';
import { hideSplash } from '@/platform/app';
import { signOutOrTell } from '@/settings/signOutOrTell';
import { recallSession } from './bootstrap';

const recalled = {
  queryKey: ['recalled-session'],
  queryFn: () => recallSession().then(() => true),
  retry: false,
  refetchInterval: 2000,
  refetchOnWindowFocus: 'always',
} as const;

/**
 * Stands in place of every screen until the phone tells who is signed in. Its secure storage may also be broken for
 * good, so there is a way out.
 */
export function LockedSession() {
  const text = useText();
  const inLanguage = useInLanguage();
  const { errorUpdateCount, refetch } = useQuery(recalled);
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
          <Button look="plain" text={text('profilParam:logout')} onPress={signOutOrTell} />
        </FailedState>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 } });
