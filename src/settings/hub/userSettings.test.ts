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
import { chooseLanguage, saveSetting, settingsLoad, unsaved } from './userSettings';

jest.mock('@/platform/dialogs');
withLocalBackEnd();

const shown = () => ({ ...storage.userSettings.get(), ...unsaved().getState() });
const onServer = () => getUserSettings(session.state().user.user_id, session.signal());
const nextSave = (rule: object) => dev('rule', { method: 'POST', path: 'api/user/set-user-settings', ...rule });
const loaded = () => waitFor(() => expect(queryClient.isFetching()).toBe(0), { timeout: 10_000 });

let closeScreen: () => void;
beforeEach(async () => {
  jest.mocked(showAlert).mockClear();
  closeScreen = new QueryObserver(queryClient, settingsLoad).subscribe(() => {});
  await loaded();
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
    { answer: 'saved', rule: { delay: 1 }, isTaken: true, alerts: 0 },
    { answer: 'refused', rule: { status: 200, body: { success: false } }, isTaken: false, alerts: 1 },
    { answer: 'offline', rule: { drop: true }, isTaken: false, alerts: 1 },
    { answer: 'saved, but unanswered', rule: { lose: true }, isTaken: true, alerts: 1 },
  ])('is shown at once and, $answer, ends as the server has it', async ({ rule, isTaken, alerts }) => {
    const before = shown()[name];
    expect(before).not.toBe(value);
    await nextSave(rule);
    const saving = saveSetting(name, value);
    expect([shown()[name], storage.userSettings.get()?.[name]]).toEqual([value, before]);
    await saving;
    await loaded();
    expect(shown()[name]).toBe(isTaken ? value : before);
    expect(shown()).toEqual(await onServer());
    expect(showAlert).toHaveBeenCalledTimes(alerts);
  });
});

test("the app's language stays chosen when it can't be saved", async () => {
  await nextSave({ status: 500 });
  await chooseLanguage('en');
  await loaded();
  expect([currentLanguage(), session.state().user.user_lang_session]).toEqual(['en', 'en']);
  expect(showAlert).toHaveBeenCalledTimes(1);
});

test('the last choice wins over a slow earlier one, and nothing else is shown meanwhile', async () => {
  await nextSave({ delay: 200 });
  void saveSetting('user_tagged_by', 'NOBODY');
  await wait(20);
  const saving = saveSetting('user_tagged_by', 'BUDDIES_AND_FOLLOWERS');
  const seen = new Set<unknown>();
  const watch = setInterval(() => seen.add(shown().user_tagged_by), 1);
  await saving;
  await loaded();
  clearInterval(watch);
  expect([...seen]).toEqual(['BUDDIES_AND_FOLLOWERS']);
  expect((await onServer()).user_tagged_by).toBe('BUDDIES_AND_FOLLOWERS');
});

test('a choice that still waits is not saved for the next account', async () => {
  await nextSave({ delay: 500 });
  void saveSetting('user_langue', 'en');
  const waiting = saveSetting('user_tagged_by', 'NOBODY');
  await signInAs('chloe');
  await waiting;
  expect((await onServer()).user_tagged_by).not.toBe('NOBODY');
  expect(unsaved().getState()).toEqual({});
  expect(showAlert).not.toHaveBeenCalled();
});
