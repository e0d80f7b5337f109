import { App } from './src/app/App';
import { startApp } from './src/platform/app';
import { presentPushes } from './src/platform/push';

presentPushes();
startApp(App);
