import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { WebSocketProvider } from '@/chat/WebSocketProvider';
import { BannerHost } from '@/core/ui/BannerHost';
import { OverlayHost } from '@/core/ui/OverlayHost';
import { LastOpinionProvider } from '@/opinion/feeds/LastOpinionProvider';
import { AppStack } from './navigation/AppStack';

/** The screens of a signed-in user, with the providers that need a session. Unmounts when the session ends. */
export function SignedIn() {
  return (
    <WebSocketProvider>
      <LastOpinionProvider>
        <GestureHandlerRootView>
          <BannerHost>
            <OverlayHost>
              <AppStack />
            </OverlayHost>
          </BannerHost>
        </GestureHandlerRootView>
      </LastOpinionProvider>
    </WebSocketProvider>
  );
}
