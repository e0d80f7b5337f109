import { settings } from '@/platform/settings';
import { readDocuments } from './cloudDatabase';

const asked: string[] = [];
const answers: unknown[] = [];

beforeEach(() => {
  asked.length = answers.length = 0;
  jest.spyOn(globalThis, 'fetch').mockImplementation(async (address) => {
    asked.push(String(address));
    const answer = answers.shift();
    return new Response(JSON.stringify(answer ?? {}), { status: answer ? 200 : 403 });
  });
});
afterEach(() => {
  settings.firebaseConfig.projectId = '';
  jest.restoreAllMocks();
});

test('reads every page of a collection and gives plain values', async () => {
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
  expect(asked[0]).toMatch(
    /\/v1\/projects\/project\/databases\/\(default\)\/documents\/settings\?pageSize=300&key=a%26b$/,
  );
  expect(asked[1]).toContain('pageToken=n');
});

test('an empty collection has no documents, a refusal rejects', async () => {
  settings.firebaseConfig.projectId = 'project';
  answers.push({});
  expect(await readDocuments('settings')).toEqual([]);
  await expect(readDocuments('settings')).rejects.toThrow('403');
});

test('without a project the local stand-in answers', async () => {
  answers.push([{ fallback_base_api: 'http://a' }]);
  expect(await readDocuments('settings')).toEqual([{ fallback_base_api: 'http://a' }]);
  expect(asked).toEqual([settings.outside.settings]);
});
