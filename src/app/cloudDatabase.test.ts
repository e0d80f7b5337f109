import { storage } from '@/core/storage/storage';
import { settings } from '@/platform/settings';
import { readDocuments } from './cloudDatabase';
import { fetchAppSetting } from './fetchAppSetting';

const requests: string[] = [];
const answers: unknown[] = [];

beforeEach(() => {
  requests.length = answers.length = 0;
  jest.spyOn(globalThis, 'fetch').mockImplementation(async (address) => {
    requests.push(String(address));
    const answer = answers.shift();
    return new Response(JSON.stringify(answer ?? {}), { status: answer ? 200 : 403 });
  });
});
afterEach(() => {
  settings.firebaseConfig.projectId = '';
  jest.restoreAllMocks();
});

test('loads all pages of a collection and removes the types of the values', async () => {
  settings.firebaseConfig.projectId = 'project';
  settings.firebaseConfig.apiKey = 'a&b';
  answers.push(
    {
      documents: [
        {
          name: 'x',
          fields: { base: { stringValue: '' }, count: { integerValue: '3' }, off: { booleanValue: false } },
        },
        { name: 'y' },
      ],
      nextPageToken: 'n',
    },
    {
      documents: [
        {
          fields: {
            list: {
              arrayValue: { values: [{ nullValue: null }, { mapValue: { fields: { a: { doubleValue: 0.5 } } } }] },
            },
          },
        },
      ],
    },
  );
  expect(await readDocuments('settings')).toEqual([
    { base: '', count: 3, off: false },
    {},
    { list: [null, { a: 0.5 }] },
  ]);
  expect(requests[0]).toMatch(
    /\/v1\/projects\/project\/databases\/\(default\)\/documents\/settings\?pageSize=300&key=a%26b$/,
  );
  expect(requests[1]).toContain('pageToken=n');
});

test('returns no documents for an empty collection, and rejects if the request is refused', async () => {
  settings.firebaseConfig.projectId = 'project';
  answers.push({});
  expect(await readDocuments('settings')).toEqual([]);
  await expect(readDocuments('settings')).rejects.toThrow('403');
});

test('loads the local substitute if there is no cloud project', async () => {
  answers.push([{ fallback_base_api: 'http://a' }]);
  expect(await readDocuments('settings')).toEqual([{ fallback_base_api: 'http://a' }]);
  expect(requests).toEqual([settings.outside.settings]);
});

test.each([
  ['https://built.test', 'http://remote.test', undefined],
  ['https://built.test', 'https://remote.test', 'https://remote.test'],
  ['http://built.test', 'http://remote.test', 'http://remote.test'],
  ['http://built.test', 'ftp://remote.test', undefined],
])('an app built for %s that is sent to %s uses %s', async (built, remote, used) => {
  jest.replaceProperty(settings, 'API_URL', built);
  answers.push([{ fallback_base_api: remote }]);
  await fetchAppSetting();
  expect(storage.apiUrlOverride.get()).toBe(used);
});
