/*
 * Wraps the sample pages in the app's providers and in the hosts for gestures, banners and
 * overlays, which the samples need in order to show those.
 */
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { useIsReady } from '@/app/bootstrap';
import { Providers } from '@/app/Providers';
import { BannerHost } from '@/core/ui/BannerHost';
import { OverlayHost } from '@/core/ui/OverlayHost';
import { Controls } from './Controls';
import type { PageName } from './pages';
import { SampleFrame } from './SampleFrame';

/** The samples, with the same providers as the screens of the app. */
export function DevPage({ initialPage, username }: { initialPage?: PageName; username?: string }) {
  // Renders nothing until the start-up work is done, so no provider or sample mounts before that.
  return useIsReady() ? (
    <Providers>
      <GestureHandlerRootView>
        <BannerHost>
          <OverlayHost>
            <SampleFrame username={username}>
              <Controls initialPage={initialPage} />
            </SampleFrame>
          </OverlayHost>
        </BannerHost>
      </GestureHandlerRootView>
    </Providers>
  ) : null;
}
