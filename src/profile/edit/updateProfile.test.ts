import { waitFor } from '@testing-library/react-native';
import { opinionKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import { session } from '@/core/session/session';
import { dev, signInAs, withLocalBackEnd } from '../../../tests/localBackEnd';
import { fetchUserProfile } from '../api';
import { profileToEditQuery, updateProfile } from './api';
import { profileFormOf, updateRequestOf } from './profileForm';

withLocalBackEnd();

const me = () => session.state().user.user_id;
const profile = async () =>
  JSON.stringify(await fetchUserProfile(me()), (field, value) => (field === 'user_updated_at' ? undefined : value));
const form = async () => profileFormOf(await queryClient.fetchQuery(profileToEditQuery));

test.each([
  { account: 'a person', username: 'awa' },
  { account: 'a page', username: 'maison' },
])('saving the unchanged form of $account changes nothing', async ({ username }) => {
  await signInAs(username);
  const before = await profile();
  await updateProfile(me(), await form());
  expect(await profile()).toBe(before);
});

test.each([
  { stored: null, sent: undefined },
  { stored: '', sent: undefined },
  { stored: 0, sent: false },
  { stored: 1, sent: true },
] as const)('a visibility stored as $stored is sent as $sent', ({ stored, sent }) => {
  const record = { ...session.state().user, user_visible: stored };
  expect(updateRequestOf(profileFormOf(record)).user_visible).toBe(sent);
});

test('each text of the form is saved', async () => {
  const before = await form();
  const isText = ([name, value]: [string, unknown]) =>
    typeof value === 'string' && !['user_civility', 'user_email'].includes(name);
  const texts = Object.entries(before).filter(isText);
  // Each text is replaced by the name of its field.
  const changes = Object.fromEntries(texts.map(([name]) => [name, name === 'prof_birthday' ? '1990-02-03' : name]));
  await updateProfile(me(), changes);
  expect(await form()).toEqual({ ...before, ...changes });
});

test('a new name shows on the user’s opinions and comments, even if the answer was lost', async () => {
  const key = opinionKeys.detail(1);
  const { user } = session.state();
  queryClient.setQueryData(key, { sond_id: 1, user, last_comment: { com_id: 2, user } });
  await dev('rule', { method: 'PUT', path: `api/profiles/${me()}`, lose: true, times: 1 });
  await updateProfile(me(), { ...(await form()), user_name: 'Konaté ' }); // the server removes the space
  const renewed = { user: { user_name: 'Konaté' } };
  await waitFor(() => expect(queryClient.getQueryData(key)).toMatchObject({ ...renewed, last_comment: renewed }));
  expect(session.state().user.user_name).toBe('Konaté');
});
