import { execFileSync } from 'node:child_process';
import type { ExpoConfig } from 'expo/config';
import { deepLinkConfig } from '@/app/navigation/deepLinks';

function configWith(settings: Record<string, string>) {
  jest.replaceProperty(process, 'env', { ...process.env, ...settings });
  let config!: ExpoConfig;
  jest.isolateModules(() => (config = jest.requireActual('../app.config').default));
  return config;
}

/** Each path of the table of links. */
const pathsOf = (entry: unknown): string[] => {
  if (typeof entry === 'string') return [entry];
  const { path, screens = {} } = entry as { path?: string; screens?: object };
  return path ? [path] : Object.values(screens).flatMap(pathsOf);
};

test('phones hand the app its links on each https host, and leave the other pages to the browser', () => {
  const { android, ios } = configWith({
    EXPO_PUBLIC_WEB_URL: 'https://vokari.example/site',
    EXPO_PUBLIC_WEB_APP_URL: 'http://127.0.0.1:8110',
    EXPO_PUBLIC_LINK_HOSTS: 'www.vokari.example, ',
  });
  const claimed = android?.intentFilters?.flatMap(({ data = [] }) => data) ?? [];
  const opens = (link: string) => claimed.some(({ host, pathPrefix = '' }) => link.startsWith(host + pathPrefix));
  const links = pathsOf(deepLinkConfig.config).flatMap((path) => [
    `vokari.example/site/${path}`,
    `www.vokari.example/${path}`,
  ]);

  expect(links).not.toHaveLength(0);
  expect(links.filter((link) => !opens(link))).toEqual([]);
  expect(opens('vokari.example/site/legal/en/privacy-policy/')).toBe(false);
  expect(ios?.associatedDomains).toEqual(['applinks:vokari.example', 'applinks:www.vokari.example']);
});

test('the built apps ask for what they need, and for nothing that libraries add', () => {
  const command = ['node_modules/.bin/expo', 'config', '--type', 'introspect', '--json'];
  const { android, ios } = JSON.parse(execFileSync(process.execPath, command).toString())._internal.modResults;
  const { 'uses-permission': permissions, application } = android.manifest.manifest;
  const asked = permissions.flatMap(({ $ }: { $: Record<string, string> }) =>
    $['tools:node'] === 'remove' ? [] : [[$['android:name'], $['android:maxSdkVersion']].join(' ').trim()],
  );
  const [{ service, activity }] = application;

  expect(asked.toSorted()).toEqual([
    'android.permission.CAMERA',
    'android.permission.INTERNET',
    'android.permission.MODIFY_AUDIO_SETTINGS',
    'android.permission.READ_EXTERNAL_STORAGE 32',
    'android.permission.RECORD_AUDIO',
    'android.permission.VIBRATE',
    'android.permission.WRITE_EXTERNAL_STORAGE 32',
  ]);
  expect(service ?? []).toEqual([]);
  expect(activity[0].$['android:configChanges'].split('|')).toEqual(expect.arrayContaining(['fontScale', 'locale']));
  expect(ios.infoPlist).toMatchObject({
    UIApplicationSceneManifest: { UIApplicationSupportsMultipleScenes: false },
    UIBackgroundModes: expect.arrayContaining(['audio', 'remote-notification']),
  });
}, 60_000);
