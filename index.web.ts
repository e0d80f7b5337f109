import InteractionManager from 'react-native-web/dist/exports/InteractionManager';
import { App } from './src/app/App';
import { bootstrap } from './src/app/bootstrap';
import { startApp } from './src/platform/app';

// By default, a list in a browser renders further rows only when the browser is idle. A slow computer may not be idle for
// minutes while a spinner is visible, such as the one below the last row. With a deadline, the list uses timers instead.
InteractionManager.setDeadline(100);

// The development page. Phone builds never contain it, and web builds only with EXPO_PUBLIC_DEV_PAGE.
const devPage: typeof import('./dev/start') | undefined =
  // eslint-disable-next-line @typescript-eslint/no-require-imports -- an import would add it to every build
  __DEV__ || process.env.EXPO_PUBLIC_DEV_PAGE ? require('./dev/start') : undefined;

if (devPage && window.location.pathname.startsWith('/dev')) {
  devPage.start();
} else {
  startApp(App, bootstrap);
}
