import { bootstrap } from '@/app/bootstrap';
import type { ScreenName } from '@/core/navigation/routes';
import { startApp } from '@/platform/app';
import { DevPage } from './DevPage';
import { OpenRoute } from './OpenRoute';
import { type PageName, pages } from './pages';

/** The browser opens these pages at /dev, /dev/PAGE and /dev/open/NAME. */
const { pathname, searchParams } = new URL(window.location.href);
const [, name] = /^\/dev\/open\/(\w+)/.exec(pathname) ?? [];
const first = Object.keys(pages).find((page): page is PageName => pathname === `/dev/${page}`);
const username = searchParams.get('as') ?? 'awa';

const Root = () =>
  name ? <OpenRoute name={name as ScreenName} username={username} /> : <DevPage first={first} username={username} />;

export const start = () => startApp(Root, bootstrap);
