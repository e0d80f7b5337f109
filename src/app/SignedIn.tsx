import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { WebSocketProvider } from '@/chat/WebSocketProvider';
import { BannerHost } from '@/core/ui/BannerHost';
import { OverlayHost } from '@/core/ui/OverlayHost';
import { LastOpinionProvider } from '@/opinion/feeds/LastOpinionProvider';
import { AppStack } from './navigation/AppStack';

/** All that a session has on screen, and what works for it behind the screens: it goes with the session. */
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
