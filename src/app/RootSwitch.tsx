import { lazy } from 'react';
import { StyleSheet, View } from 'react-native';
import { LoginStack } from '@/auth/LoginStack';
import { useSession } from '@/core/session/session';
import { color } from '@/core/theme/color';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { OverlayHost } from '@/core/ui/OverlayHost';
import { Spinner } from '@/core/ui/Spinner';
import { Text } from '@/core/ui/Text';
import { useInLanguage } from '@/i18n/i18n';
import { LockedSession } from './LockedSession';

// A browser fetches this part when somebody signs in: the sign-in screen stands sooner without it.
const SignedIn = lazy(async () => ({ default: (await import('./SignedIn')).SignedIn }));

function SwitchingAccount() {
  const inLanguage = useInLanguage();
  const words = inLanguage('Connexion en cours...', 'Login in progress...');
  const { colors } = useTheme();
  return (
    <View style={[styles.switching, { backgroundColor: colors.backgroundColor }]}>
      <Spinner label={words} size="large" color={color.grayDark} />
      <Text weight="700">{words}</Text>
    </View>
  );
}

export function RootSwitch() {
  const isSwitching = useSession((state) => state.isConnectingMutliAccount);
  const isLocked = useSession((state) => state.isLocked);
  const token = useSession((state) => state.access_token);
  if (isSwitching) return <SwitchingAccount />;
  if (isLocked) return <LockedSession />;
  if (!token) {
    return (
      <OverlayHost>
        <LoginStack />
      </OverlayHost>
    );
  }
  return <SignedIn key={token} />;
}

const styles = StyleSheet.create({
  switching: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: space.m },
});
