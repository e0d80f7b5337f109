import { App } from './src/app/App';
import { bootstrap } from './src/app/bootstrap';
import { startApp } from './src/platform/app';

startApp(App, bootstrap);
