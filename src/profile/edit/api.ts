import { queryOptions } from '@tanstack/react-query';
import { call } from '@/core/api/call';
import { checked } from '@/core/api/checks';
import { segment } from '@/core/api/segment';
import { profileKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import type { ProfileEditData } from '@/core/records/profile';
import { isRecord } from '@/core/storage/stored';
import { showOwnRecord } from '../showOwnRecord';
import { type ProfileForm, updateOf } from './profileForm';

/** What the form is filled with. An earlier answer may be outdated, and would be saved over what is there now. */
export const editedQuery = queryOptions({
  queryKey: profileKeys.edited,
  async queryFn({ signal }) {
    const { data } = await call<{ data: ProfileEditData }>('api/user/edit-profile', { signal });
    return checked(data, isRecord);
  },
  gcTime: 0,
});

export async function updateProfile(user_id: number, form: ProfileForm) {
  try {
    await call(`api/profiles/${segment(user_id)}`, { method: 'PUT', body: updateOf(form) });
  } finally {
    // Also after a failure: the answer alone may have been lost.
    void showOwnRecord();
    void queryClient.invalidateQueries({ queryKey: profileKeys.userProfile(user_id) });
    void queryClient.invalidateQueries({ queryKey: profileKeys.edited });
  }
}
