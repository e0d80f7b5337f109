import { isNotFound, isOther2xx } from '@/core/api/ApiFailure';
import { call } from '@/core/api/call';
import { validRows } from '@/core/api/checks';
import { formOf, type FormPart } from '@/core/api/form';
import { loadPage, loadPages } from '@/core/api/pages';
import { parseAnswer } from '@/core/api/parseAnswer';
import { segment } from '@/core/api/segment';
import { upload, type UploadOptions } from '@/core/api/upload';
import type { OpinionRecord } from '@/core/records/opinions';
import type { OwnStoriesAnswer } from '@/core/records/stories';
import type { FileRemoval } from './editForm';

const post = async (path: string, fields: FormPart[], options: UploadOptions) =>
  upload(`api/opinions/${path}`, await formOf(fields), options);

export const postStory = async (fields: FormPart[], options: UploadOptions) =>
  upload('api/story', await formOf(fields), options);

export const postOpinion = (fields: FormPart[], options: UploadOptions) => post('v2/store', fields, options);

/** The server may report a success with any status from 200 to 299. `success` in the answer decides. */
export const postShare = (fields: FormPart[], options: UploadOptions) =>
  post('v2/share', fields, options).catch((failure: unknown) => {
    if (!isOther2xx(failure)) throw failure;
    return parseAnswer(200, JSON.stringify(failure.answer)); // as if the status were 200
  });

export const postUpdate = (sond_id: number, fields: FormPart[], options: UploadOptions) =>
  post(`${segment(sond_id)}/update`, fields, options);

/** A 404 counts as removed: the answer to an earlier attempt may have been lost. */
export async function removeMedia(sond_id: number, removal: FileRemoval) {
  const path =
    'attach_id' in removal
      ? `deleteAttachment/${segment(removal.attach_id)}`
      : `${segment(sond_id)}/delete_media?media_type=${segment(removal.media_type)}`;
  try {
    await call(`api/opinions/${path}`, { method: 'DELETE', body: {}, withoutSuccessFlag: true });
  } catch (failure) {
    if (!isNotFound(failure)) throw failure;
  }
}

/** Loads pages until one has no id above `since`. */
const loadSince = (path: string, key: string, since: number) =>
  loadPages(
    (page) => loadPage<OpinionRecord>(path, key, page),
    (rows) => rows.every(({ sond_id }) => sond_id <= since),
  );

/** The latest opinions of an agora, or of a profile if `ago_id` is 0. Without `since`, only the first page. */
export function loadLatest(user_id: number, ago_id: number, since = Infinity) {
  return ago_id
    ? loadSince(`api/agoras/v2/opinions/${segment(ago_id)}`, 'opinions', since)
    : loadSince(`api/profile/user-profile-opinions/${segment(user_id)}`, 'opinions', since);
}

/** Loads all pages: the list is sorted by publishing time, so a new opinion may be anywhere. */
export const loadScheduled = () => loadSince('api/opinions/queued', 'data', 0);

export const loadOwnStories = async () =>
  validRows((await call<OwnStoriesAnswer>('api/story', { withoutSuccessFlag: true })).user_stories);
