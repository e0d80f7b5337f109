import { App } from './src/app/App';
import { startApp } from './src/platform/app';
import { presentPushes } from './src/platform/push';

// The page of controls and screens: in no phone's bundle, and in a built page only when asked for.
const devPage: typeof import('./dev/start') | undefined =
  __DEV__ || process.env.EXPO_PUBLIC_DEV_PAGE ? require('./dev/start') : undefined;

if (devPage && window.location.pathname.startsWith('/dev')) {
  devPage.start();
} else {
  presentPushes();
  startApp(App);
}
