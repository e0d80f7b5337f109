import { resolve } from 'node:path';
import { waitFor } from '@testing-library/react-native';
import { opinionKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import type { FullUser } from '@/core/records/profile';
import { refreshUser } from '@/core/session/refreshUser';
import { session } from '@/core/session/session';
import { signOut } from '@/core/session/sessionLife';
import { showAlert } from '@/platform/dialogs';
import { mediaFile } from '@/platform/mediaFile';
import { dev, signInAs, withLocalBackEnd } from '../../../tests/localBackEnd';
import { changePicture, draftFor, emptyPictureDraft, type PicturePlace } from './changePicture';

jest.mock('@/platform/dialogs');
jest.mock('@/core/api/retry');
jest.mock('@/platform/files', () => jest.requireActual('../../../tests/nodeForms').files);

withLocalBackEnd();
beforeEach(() => jest.clearAllMocks());

const picture = mediaFile(resolve('backend/media/photos/fig.jpg'));
const draft = { picture, caption: 'Une figue', isPublished: true };
const path = 'api/users/profile-image';
const own = () => session.state().user as FullUser;

async function start(): Promise<PicturePlace> {
  await signInAs('awa');
  return { type: 'profil', user: await refreshUser() };
}

test('a new picture stands beside all that its owner has written, comments on own opinions too', async () => {
  const place = await start();
  const { user_id, profile } = own();
  const user = { user_id, profile };
  const key = opinionKeys.detail(1);
  queryClient.setQueryData(key, { sond_id: 1, user, last_comment: { com_id: 2, user } });
  expect(await changePicture(place, draft)).toBe(true);
  await waitFor(() => expect(own().profile.prof_picture).not.toBe(profile.prof_picture));
  const { prof_picture } = own().profile;
  const renewed = { profile: { prof_picture } };
  await waitFor(() =>
    expect(queryClient.getQueryData(key)).toMatchObject({ user: renewed, last_comment: { user: renewed } }),
  );
});

test('a lost answer is no failure once the picture is there', async () => {
  const place = await start();
  await dev('rule', { method: 'POST', path, lose: true, times: 1 });
  expect(await changePicture(place, draft)).toBe(true);
  expect(showAlert).not.toHaveBeenCalled();
});

test('a picture that has not arrived is not taken for the one before it', async () => {
  const place = await start();
  expect(await changePicture(place, draft)).toBe(true);
  await refreshUser();
  await dev('rule', { method: 'POST', path, drop: true, times: 1 });
  expect(await changePicture(place, draft)).toBe(false);
});

test('what has failed is there again at the next opening, and not for the next account', async () => {
  const place = await start();
  await dev('rule', { method: 'POST', path, drop: true, times: 1 });
  expect(await changePicture(place, draft)).toBe(false);
  expect(showAlert).toHaveBeenCalledTimes(1);
  expect(draftFor(place)).toEqual(draft);
  await signOut();
  await signInAs('ben');
  expect(draftFor(place)).toBe(emptyPictureDraft);
});
