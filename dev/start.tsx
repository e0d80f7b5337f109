import { Providers } from '@/app/Providers';
import type { RouteName } from '@/core/navigation/routes';
import { customFonts } from '@/app/fonts';
import { OverlayHost } from '@/core/ui/OverlayHost';
import { startApp, useFontFiles } from '@/platform/app';
import { Controls } from './Controls';
import { OpenRoute } from './OpenRoute';

function DevPage() {
  const hasFonts = useFontFiles(customFonts);
  return hasFonts ? (
    <Providers>
      <OverlayHost>
        <Controls />
      </OverlayHost>
    </Providers>
  ) : null;
}

/** Opened by /dev and /dev/open/NAME in a browser. */
const { pathname, searchParams } = new URL(window.location.href);
const [, name] = /^\/dev\/open\/(\w+)/.exec(pathname) ?? [];

export const start = () =>
  startApp(name ? () => <OpenRoute name={name as RouteName} username={searchParams.get('as') ?? 'awa'} /> : DevPage);
