import { App } from './src/app/App';
import { bootstrap } from './src/app/bootstrap';
import { startApp } from './src/platform/app';

// The development page. Phone builds never contain it, and web builds only with EXPO_PUBLIC_DEV_PAGE.
const devPage: typeof import('./dev/start') | undefined =
  // eslint-disable-next-line @typescript-eslint/no-require-imports -- an import would add it to every build
  __DEV__ || process.env.EXPO_PUBLIC_DEV_PAGE ? require('./dev/start') : undefined;

if (devPage && window.location.pathname.startsWith('/dev')) {
  devPage.start();
} else {
  startApp(App, bootstrap);
}
