import { setPassword } from '@/auth/api';
import { isOther2xx, isUnauthorized } from '@/core/api/ApiFailure';
import { call } from '@/core/api/call';
import { requireValid } from '@/core/api/checks';
import { sendIdempotent } from '@/core/api/exactlyOnce';
import { filePart, formOf } from '@/core/api/form';
import { upload } from '@/core/api/upload';
import type { InviteByEmailAnswer, UserSettings } from '@/core/records/settings';
import { session } from '@/core/session/session';
import { isRecord } from '@/core/storage/stored';

export async function getUserSettings(user_id: number, signal: AbortSignal) {
  const answer = await call<{ user_settings: UserSettings }>(`api/user/get-user-settings/${user_id}`, { signal });
  return requireValid(answer.user_settings, isRecord);
}

/** The back end takes one setting at a time. */
export const setUserSettings = (body: Partial<UserSettings>, signal: AbortSignal) =>
  call('api/user/set-user-settings', { method: 'POST', body, signal });

export const inviteBuddyByEmail = (user_email: string) =>
  call<InviteByEmailAnswer>('api/user/invite-buddy-by-email', { method: 'POST', body: { user_email } });

export type PasswordUpdateRequest = { password: string; new_password: string; new_password_confirmation: string };

export const changePassword = (body: PasswordUpdateRequest) =>
  setPassword(() => call('api/users/update-password', { method: 'POST', body, withoutSuccessFlag: true }), {
    user_email: session.state().user.user_email ?? '',
    user_password: body.new_password,
  });

/** Any status from 200 to 299 means success, unless the answer contains `success: false`. */
async function postClosure(action: 'deactivate' | 'delete') {
  try {
    await call(`api/profile/${action}-account`, { method: 'POST', withoutSuccessFlag: true, handles401: true });
  } catch (failure) {
    if (!isOther2xx(failure)) throw failure;
    const { answer } = failure;
    if (isRecord(answer) && 'success' in answer && !answer.success) throw failure;
  }
}

/** Closing an account revokes all its tokens, so a 401 shows that the account is closed. */
async function isClosed() {
  try {
    await call('api/get-user', { handles401: true });
    return false;
  } catch (failure) {
    if (isUnauthorized(failure)) return true;
    throw failure;
  }
}

export const closeAccount = (action: 'deactivate' | 'delete') => sendIdempotent(() => postClosure(action), isClosed);

/** In the order in which they are sent. */
const linkFields = [
  'facebook_profile',
  'instagram_profile',
  'twitter_profile',
  'linkedin_profile',
  'snapchat_profile',
  'wikipedia_page',
] as const;

export type LinkField = (typeof linkFields)[number];

export type VerificationDemand = {
  givenName: string;
  familyName: string;
  /** DD-MM-YYYY */
  birthDate: string;
  /** The file addresses of the two photos of the document. */
  front: string;
  back: string;
  links: Partial<Record<LinkField, string>>;
};

const photoPart = (uri: string, name: string) => ({ ...filePart({ kind: 'image', uri }, name), type: 'image/jpg' });

/** The back end refuses a request while an earlier one is pending. */
export async function sendVerificationDemand(demand: VerificationDemand): Promise<void> {
  const form = await formOf([
    // Unlike in a user's record, "name" is the given name here.
    ['verif_demand_user_name', demand.givenName],
    ['verif_demand_user_surname', demand.familyName],
    ['verif_demand_user_date_of_birth', demand.birthDate],
    ['id_card_face_1', photoPart(demand.front, 'file_1')],
    ['id_card_face_2', photoPart(demand.back, 'file_2')],
    ...linkFields.map((name): [string, string] => [name, demand.links[name] ?? '']),
  ]);
  await upload('api/verification_demands', form, { isUnstored: true });
}
