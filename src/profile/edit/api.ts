import { queryOptions } from '@tanstack/react-query';
import { call } from '@/core/api/call';
import { requireValid } from '@/core/api/checks';
import { sendIdempotent } from '@/core/api/exactlyOnce';
import { segment } from '@/core/api/segment';
import { profileKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import { areChangesSaved } from '@/core/form/changes';
import type { ProfileEditData } from '@/core/records/profile';
import { isRecord } from '@/core/storage/stored';
import { refreshOwnAuthor } from '../refreshOwnAuthor';
import { type ProfileForm, profileFormOf, updateRequestOf } from './profileForm';

async function fetchProfileToEdit(signal?: AbortSignal) {
  const { data } = await call<{ data: ProfileEditData }>('api/user/edit-profile', { signal });
  return requireValid(data, isRecord);
}

/** The data that fills the profile form. */
export const profileToEditQuery = queryOptions({
  queryKey: profileKeys.edited,
  queryFn: ({ signal }) => fetchProfileToEdit(signal),
  gcTime: 0,
});

/**
 * Saves the user's changes. They are applied to the back end's current record, so that edits made elsewhere are kept: a
 * page can have several administrators.
 */
export async function updateProfile(user_id: number, changes: Partial<ProfileForm>) {
  try {
    const form = { ...profileFormOf(await fetchProfileToEdit()), ...changes };
    await sendIdempotent(
      () => call(`api/profiles/${segment(user_id)}`, { method: 'PUT', body: updateRequestOf(form) }),
      async () => areChangesSaved(changes, profileFormOf(await fetchProfileToEdit())),
    );
  } finally {
    void refreshOwnAuthor();
    void queryClient.invalidateQueries({ queryKey: profileKeys.userProfile(user_id) });
    void queryClient.invalidateQueries({ queryKey: profileKeys.edited });
  }
}
