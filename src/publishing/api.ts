import { isMissing } from '@/core/api/ApiFailure';
import { call } from '@/core/api/call';
import { rowsOf } from '@/core/api/checks';
import { type FormField, formOf } from '@/core/api/form';
import { fromPageOne, loadPage } from '@/core/api/pages';
import { segment } from '@/core/api/segment';
import { upload, type UploadOptions } from '@/core/api/upload';
import type { OpinionRecord } from '@/core/records/opinions';
import type { OwnStoriesAnswer } from '@/core/records/stories';
import type { Removal } from './opinionForms';

const post = async (path: string, fields: FormField[], options: UploadOptions) =>
  upload(`api/opinions/${path}`, await formOf(fields), { ...options, isStored: true });

export const postStory = async (fields: FormField[], options: UploadOptions) =>
  upload('api/story', await formOf(fields), { ...options, isStored: true });

export const postOpinion = (fields: FormField[], options: UploadOptions) => post('v2/store', fields, options);

export const postShare = (fields: FormField[], options: UploadOptions) => post('v2/share', fields, options);

export const postUpdate = (sond_id: number, fields: FormField[], options: UploadOptions) =>
  post(`${segment(sond_id)}/update`, fields, options);

/** What is gone already counts as removed: the answer to an earlier try may have been lost. */
export async function removeMedia(sond_id: number, removal: Removal, signal: AbortSignal) {
  const path =
    'attach_id' in removal
      ? `deleteAttachment/${segment(removal.attach_id)}`
      : `${segment(sond_id)}/delete_media?media_type=${segment(removal.media_type)}`;
  try {
    await call(`api/opinions/${path}`, { method: 'DELETE', body: {}, bare: true, signal });
  } catch (failure) {
    if (!isMissing(failure)) throw failure;
  }
}

/** Publishing waits for these lists, so they get little time. */
const GLANCE_MS = 5000;

/** The newest of an agora, or else of a profile. */
export async function loadLatest(user_id: number, ago_id: number, signal?: AbortSignal) {
  const path = ago_id
    ? `api/agoras/v2/opinions/${segment(ago_id)}`
    : `api/profile/user-profile-opinions/${segment(user_id)}`;
  return (await loadPage<OpinionRecord>(path, 'opinions', 1, { signal, timeoutMs: GLANCE_MS })).data;
}

/** All of them: they stand in the order of their times, so a new one may be anywhere. */
export async function loadScheduled(signal?: AbortSignal, page = 1): Promise<OpinionRecord[]> {
  const rows = await loadPage<OpinionRecord>('api/opinions/queued', 'data', page, { signal, timeoutMs: GLANCE_MS });
  const next = fromPageOne.getNextPageParam(rows, null, page);
  return next ? [...rows.data, ...(await loadScheduled(signal, next))] : rows.data;
}

export const loadOwnStories = async (signal?: AbortSignal) =>
  rowsOf((await call<OwnStoriesAnswer>('api/story', { signal, timeoutMs: GLANCE_MS })).user_stories);
