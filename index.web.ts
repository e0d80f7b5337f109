import { App } from './src/app/App';
import { bootstrap } from './src/app/bootstrap';
import { startApp } from './src/platform/app';

// The page of controls and screens: in no phone's bundle, and in a built page only when asked for.
const devPage: typeof import('./dev/start') | undefined =
  // eslint-disable-next-line @typescript-eslint/no-require-imports -- an import would be in every build
  __DEV__ || process.env.EXPO_PUBLIC_DEV_PAGE ? require('./dev/start') : undefined;

if (devPage && window.location.pathname.startsWith('/dev')) {
  devPage.start();
} else {
  startApp(App, bootstrap);
}
