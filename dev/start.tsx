/*
 * Reads the browser address once, when the module loads, and derives from it what Root renders: a
 * single route or the page of samples. Both receive the `as` parameter as their username,
 * undefined if it is absent.
 */
import { bootstrap } from '@/app/bootstrap';
import type { ScreenName } from '@/core/navigation/routes';
import { startApp } from '@/platform/app';
import { DevPage } from './DevPage';
import { OpenRoute } from './OpenRoute';
import { type PageName, pages } from './pages';

/** The browser opens these pages at /dev, /dev/PAGE and /dev/open/NAME. */
const { pathname, searchParams } = new URL(window.location.href);
/**
 * `/dev/open/About` gives `About`. Any other path gives no match, and the empty array leaves
 * screenName undefined, so Root renders DevPage.
 */
const [, screenName] = /^\/dev\/open\/(\w+)/.exec(pathname) ?? [];
const initialPage = Object.keys(pages).find((page): page is PageName => pathname === `/dev/${page}`);
const username = searchParams.get('as') ?? undefined;

const Root = () =>
  screenName ? (
    <OpenRoute name={screenName as ScreenName} username={username} />
  ) : (
    <DevPage initialPage={initialPage} username={username} />
  );

export const start = () => startApp(Root, bootstrap);
