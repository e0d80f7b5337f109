import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { NotifierWrapper } from 'react-native-notifier';
import { WebSocketProvider } from '@/chat/WebSocketProvider';
import { OverlayHost } from '@/core/ui/OverlayHost';
import { AppStack } from './navigation/AppStack';

/** All that a session has on screen; it goes with the session. */
export function SignedIn() {
  return (
    <WebSocketProvider>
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
