import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { ApiFailure, isUnanswered } from '@/core/api/ApiFailure';
import { filePart, type FormField, formOf } from '@/core/api/form';
import { upload } from '@/core/api/upload';
import { agoraKeys, profileKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import type { AgoraRecord } from '@/core/records/agoras';
import type { User } from '@/core/records/profile';
import { perSession } from '@/core/session/perSession';
import { refreshUser } from '@/core/session/refreshUser';
import { session } from '@/core/session/session';
import { showNoConnection } from '@/core/ui/showFailure';
import { text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { fileSize } from '@/platform/files';
import type { MediaFile } from '@/platform/mediaFile';
import { refreshLists } from '@/publishing/refreshLists';
import { showOwnRecord } from '../showOwnRecord';

/** Which picture: one of the signed-in user's two, or that of an agora. */
export type Place =
  { type: 'profil' | 'cover'; user: User } | { type: 'agora'; agora: Pick<AgoraRecord, 'ago_id' | 'ago_picture'> };

/** What has been picked and written. */
export type Draft = { picture?: MediaFile; caption: string; isPublished: boolean };
export const emptyDraft: Draft = { caption: '', isPublished: false };

type Upload = { draft: Draft; /** Of what has left the phone; none once it has failed. */ percent?: number };

/** Outside the dialog, which can be closed and opened again meanwhile, or be open in two tabs. */
const uploads = perSession(() => createStore<Record<string, Upload | undefined>>(() => ({})));

const nameOf = (place: Place) => (place.type === 'agora' ? `agora ${place.agora.ago_id}` : place.type);
const note = (place: Place, upload?: Upload) => uploads().setState({ [nameOf(place)]: upload });

export const usePercent = (place: Place) => useStore(uploads(), (state) => state[nameOf(place)]?.percent);

const isRunning = (place: Place) => uploads().getState()[nameOf(place)]?.percent !== undefined;

/** What a dialog begins with: nothing, or what failed after it had been closed. */
export const draftFor = (place: Place): Draft =>
  (!isRunning(place) && uploads().getState()[nameOf(place)]?.draft) || emptyDraft;

export function forgetDraft(place: Place) {
  if (!isRunning(place)) note(place);
}

const PATHS = { profil: 'api/users/profile-image', cover: 'api/users/cover-image', agora: 'api/agoras/cover-image' };

function fieldsOf(place: Place, { caption, isPublished }: Draft, picture: MediaFile): FormField[] {
  const image: FormField = ['image', filePart(picture, picture.name.replace(/\.\w+$/, ''))];
  if (place.type === 'agora') return [image, ['ago_id', place.agora.ago_id]];
  return [image, ['caption', caption || 'null'], ['publish', isPublished ? 1 : 0]];
}

/** A fault of the server speaks like a lost connection. */
function tellFailure(failure: unknown) {
  const status = failure instanceof ApiFailure ? (failure.rawStatus ?? 0) : 200;
  if (status < 200 || status > 299) return showNoConnection();
  showAlert(text('profilEdit:profilePicture'), text('profilEdit:weEncounteredAProblemUpdatingYourInformation'));
}

/** Where the answer is lost, the picture may be in its place all the same: sent again, it would be published twice. */
async function hasArrived(place: Place, before: User): Promise<boolean> {
  if (place.type === 'agora') return false;
  const field = place.type === 'profil' ? 'prof_picture' : 'prof_cover';
  const { profile } = await refreshUser();
  // The dialog's own record may not have heard of the last change yet.
  return [place.user, before].every((known) => known.profile[field] !== profile[field]);
}

function showEverywhere(place: Place, { isPublished }: Draft) {
  const outdate = (queryKey: readonly unknown[]) => void queryClient.invalidateQueries({ queryKey });
  if (place.type === 'agora') {
    [agoraKeys.detail(place.agora.ago_id), agoraKeys.mine, agoraKeys.toKnow].forEach(outdate);
    return;
  }
  const { user_id } = session.state().user;
  outdate(profileKeys.userProfile(user_id));
  if (isPublished) refreshLists(user_id);
  else if (place.type === 'profil') outdate(profileKeys.opinionProfile(user_id));
  void showOwnRecord();
}

/** Sends the picture, one at a time for each place, and tells a failure. Answers whether it is in its place. */
export async function changePicture(place: Place, draft: Draft): Promise<boolean> {
  const { picture } = draft;
  if (!picture || isRunning(place)) return false;
  const signal = session.signal();
  const { user } = session.state();
  note(place, { draft, percent: 0 });
  try {
    await fileSize(picture.uri); // an iPhone would send a file that has gone for ever
    const form = await formOf(fieldsOf(place, draft, picture));
    await upload(PATHS[place.type], form, { signal, onProgress: (percent) => note(place, { draft, percent }) });
  } catch (failure) {
    const isSaved = isUnanswered(failure) && (await hasArrived(place, user).catch(() => false));
    if (signal.aborted) return false;
    if (!isSaved) {
      note(place, { draft });
      tellFailure(failure);
      return false;
    }
  }
  note(place);
  showEverywhere(place, draft);
  return true;
}
