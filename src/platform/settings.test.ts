const environment = process.env;

function settingsWith(values: Record<string, string>) {
  process.env = { ...environment, ...values };
  let loaded: typeof import('./settings') | undefined;
  jest.isolateModules(() => {
    loaded = jest.requireActual('./settings');
  });
  return loaded!.settings;
}

afterEach(() => {
  process.env = environment;
});

test('without environment variables, all services are those of the local back end', () => {
  const settings = settingsWith({});
  expect(settings.API_URL).toBe('http://127.0.0.1:8113');
  expect(settings.WEB_URL).toBe('http://127.0.0.1:8113/outside/web');
  expect(settings.outside.microsoftGraph).toBe('http://127.0.0.1:8113/outside/microsoftGraph');
  expect(settings.LINK_HOSTS).toEqual([]);
});

test('environment variables override the defaults, and the client id is that of the phone’s system', () => {
  const settings = settingsWith({
    EXPO_PUBLIC_API_URL: 'https://api.example.test',
    EXPO_PUBLIC_OUTSIDE_PUSH: 'https://push.example.test',
    EXPO_PUBLIC_LINK_HOSTS: 'example.test, web.example.test',
    EXPO_PUBLIC_GOOGLE_CLIENT_ID_IOS: 'for-ios',
    EXPO_PUBLIC_GOOGLE_CLIENT_ID_ANDROID: 'for-android',
  });
  expect(settings.API_URL).toBe('https://api.example.test');
  expect(settings.outside.push).toBe('https://push.example.test');
  expect(settings.outside.ip).toBe('https://api.example.test/outside/ip');
  expect(settings.LINK_HOSTS).toEqual(['example.test', 'web.example.test']);
  expect(settings.GOOGLE_CLIENT_ID).toBe('for-ios');
});
