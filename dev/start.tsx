import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { NotifierWrapper } from 'react-native-notifier';
import { Providers } from '@/app/Providers';
import type { RouteName } from '@/core/navigation/routes';
import { begin, useIsReady } from '@/app/begin';
import { OverlayHost } from '@/core/ui/OverlayHost';
import { startApp } from '@/platform/app';
import { Controls } from './Controls';
import { OpenRoute } from './OpenRoute';
import { type PageName, pages } from './pages';
import { Stage } from './Stage';

function DevPage() {
  return useIsReady() ? (
    <Providers>
      <GestureHandlerRootView>
        <NotifierWrapper>
          <OverlayHost>
            <Stage username={username}>
              <Controls first={Object.keys(pages).find((page): page is PageName => pathname === `/dev/${page}`)} />
            </Stage>
          </OverlayHost>
        </NotifierWrapper>
      </GestureHandlerRootView>
    </Providers>
  ) : null;
}

/** Opened by /dev, /dev/PAGE and /dev/open/NAME in a browser. */
const { pathname, searchParams } = new URL(window.location.href);
const [, name] = /^\/dev\/open\/(\w+)/.exec(pathname) ?? [];
const username = searchParams.get('as') ?? 'awa';

export const start = () =>
  startApp(name ? () => <OpenRoute name={name as RouteName} username={username} /> : DevPage, begin);
