import { QueryObserver } from '@tanstack/react-query';
import { waitFor } from '@testing-library/react-native';
import { queryClient } from '@/core/cache/queryClient';
import { session } from '@/core/session/session';
import { storage } from '@/core/storage/storage';
import { changeLanguage, currentLanguage } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { dev, signInAs, withLocalBackEnd } from '../../../tests/localBackEnd';
import { wait } from '../../../tests/time';
import { getUserSettings } from '../api';
import { chooseLanguage, pendingSettings, saveSetting, settingsLoad } from './userSettings';

jest.mock('@/platform/dialogs');
withLocalBackEnd();

const shown = () => ({ ...storage.userSettings.get(), ...pendingSettings().getState() });
const onServer = () => getUserSettings(session.state().user.user_id, session.signal());
const answerSave = (rule: object) => dev('rule', { method: 'POST', path: 'api/user/set-user-settings', ...rule });
const waitUntilLoaded = () => waitFor(() => expect(queryClient.isFetching()).toBe(0), { timeout: 10_000 });

let closeScreen: () => void;
beforeEach(async () => {
  jest.mocked(showAlert).mockClear();
  closeScreen = new QueryObserver(queryClient, settingsLoad).subscribe(() => {});
  await waitUntilLoaded();
});
afterEach(() => {
  closeScreen();
  changeLanguage('fr');
});

describe.each([
  ['user_langue', 'en'],
  ['user_tagged_by', 'NOBODY'],
  ['user_email_notification', true],
] as const)('%s', (name, value) => {
  test.each([
    { outcome: 'succeeds', rule: {}, isSaved: true, alerts: 0 },
    { outcome: 'is refused', rule: { status: 200, body: { success: false } }, isSaved: false, alerts: 1 },
    { outcome: 'never arrives', rule: { drop: true }, isSaved: false, alerts: 1 },
    // The alert says that the outcome is unknown: only the reload shows that the value was saved.
    { outcome: 'succeeds, but its answer is lost', rule: { lose: true }, isSaved: true, alerts: 1 },
  ])('shows the new value at once, and the one on the server after the save $outcome', async (row) => {
    const { rule, isSaved, alerts } = row;
    const before = shown()[name];
    expect(before).not.toBe(value);
    await answerSave(rule);
    const saving = saveSetting(name, value);
    expect({ shown: shown()[name], stored: storage.userSettings.get()?.[name] }).toEqual({
      shown: value,
      stored: before,
    });
    await saving;
    await waitUntilLoaded();
    expect(shown()[name]).toBe(isSaved ? value : before);
    expect(shown()).toEqual(await onServer());
    expect(showAlert).toHaveBeenCalledTimes(alerts);
  });
});

test("the app's language stays changed even if the back end can't save it", async () => {
  await answerSave({ status: 500 });
  await chooseLanguage('en');
  await waitUntilLoaded();
  expect({ app: currentLanguage(), user: session.state().user.user_lang_session }).toEqual({ app: 'en', user: 'en' });
  expect(showAlert).toHaveBeenCalledTimes(1);
});

test('a second change wins over a slow first one, and the first value never shows again', async () => {
  await answerSave({ delay: 200 });
  void saveSetting('user_tagged_by', 'NOBODY');
  await wait(20); // the first change is being sent
  const saving = saveSetting('user_tagged_by', 'BUDDIES_AND_FOLLOWERS');
  const seen = new Set<unknown>();
  const watch = setInterval(() => seen.add(shown().user_tagged_by), 1);
  await saving;
  await waitUntilLoaded();
  clearInterval(watch);
  expect([...seen]).toEqual(['BUDDIES_AND_FOLLOWERS']);
  expect((await onServer()).user_tagged_by).toBe('BUDDIES_AND_FOLLOWERS');
});

test('a change that is still queued is not saved for the next account', async () => {
  await answerSave({ delay: 500 });
  void saveSetting('user_langue', 'en');
  const queued = saveSetting('user_tagged_by', 'NOBODY');
  await signInAs('chloe');
  await queued;
  expect((await onServer()).user_tagged_by).not.toBe('NOBODY');
  expect(pendingSettings().getState()).toEqual({});
  expect(showAlert).not.toHaveBeenCalled();
});
