import { App } from './src/app/App';
import { begin } from './src/app/begin';
import { startApp } from './src/platform/app';

startApp(App, begin);
