import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { NotifierWrapper } from 'react-native-notifier';
import { useIsReady } from '@/app/begin';
import { Providers } from '@/app/Providers';
import { OverlayHost } from '@/core/ui/OverlayHost';
import { Controls } from './Controls';
import type { PageName } from './pages';
import { Stage } from './Stage';

/** The samples, inside what the app has around its screens. */
export function DevPage({ first, username }: { first?: PageName; username: string }) {
  return useIsReady() ? (
    <Providers>
      <GestureHandlerRootView>
        <NotifierWrapper>
          <OverlayHost>
            <Stage username={username}>
              <Controls first={first} />
            </Stage>
          </OverlayHost>
        </NotifierWrapper>
      </GestureHandlerRootView>
    </Providers>
  ) : null;
}
