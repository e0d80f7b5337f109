import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { NotifierWrapper } from 'react-native-notifier';
import { LoginStack } from '@/auth/LoginStack';
import { WebSocketProvider } from '@/chat/WebSocketProvider';
import { useSession } from '@/core/session/session';
import { color } from '@/core/theme/color';
import { hp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { OverlayHost } from '@/core/ui/OverlayHost';
import { Text } from '@/core/ui/Text';
import { useInLanguage } from '@/i18n/i18n';
import { AppStack } from './navigation/AppStack';

function SwitchingAccount() {
  const inLanguage = useInLanguage();
  const { colors } = useTheme();
  return (
    <View style={[styles.switching, { backgroundColor: colors.backgroundColor }]}>
      <ActivityIndicator size="large" color={color.grayDark} />
      <Text weight="700">{inLanguage('Connexion en cours...', 'Login in progress...')}</Text>
    </View>
  );
}

/** Signed out, only what the sign-in needs is loaded: gestures and banners come with the navigator. */
export function RootSwitch() {
  const isSwitching = useSession((state) => state.isConnectingMutliAccount);
  const token = useSession((state) => state.access_token);
  if (isSwitching) return <SwitchingAccount />;
  if (!token) {
    return (
      <OverlayHost>
        <LoginStack />
      </OverlayHost>
    );
  }
  return (
    <WebSocketProvider key={token}>
      <GestureHandlerRootView>
        <NotifierWrapper>
          <OverlayHost>
            <AppStack />
          </OverlayHost>
        </NotifierWrapper>
      </GestureHandlerRootView>
    </WebSocketProvider>
  );
}

const styles = StyleSheet.create({
  switching: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: hp(12) },
});
