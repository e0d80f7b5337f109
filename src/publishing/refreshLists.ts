import { agoraKeys, opinionKeys, opinionListKeys, opinionScheduleKeys, profileKeys } from '@/core/cache/keys';
import { fetchOpinionDetail } from '@/core/cache/opinionQuery';
import { patchOpinion } from '@/core/cache/patchers';
import { queryClient } from '@/core/cache/queryClient';
import type { OpinionRecord } from '@/core/records/opinions';

/** The lists that an own opinion enters or leaves, and the counts beside them. */
export function refreshLists(user_id: number, ...agoras: number[]) {
  const keys = [
    opinionKeys.list(opinionListKeys.Home),
    opinionScheduleKeys.opinionSchedule,
    profileKeys.opinionProfile(user_id),
    profileKeys.userProfile(user_id),
    ...[...new Set(agoras)].filter(Boolean).flatMap((id) => [opinionKeys.agora(id), agoraKeys.detail(id)]),
  ];
  for (const queryKey of keys) void queryClient.invalidateQueries({ queryKey });
}

type Field = keyof OpinionRecord;

const WORDS: Field[] = ['sond_caption', 'sond_background', 'sond_place_name', 'sond_edited_at'];
const REACH: Field[] = ['sond_diffusion', 'sond_group', 'agora', 'sond_publishing', 'sond_finished_at'];
const MAIN: Field[] = ['sond_type', 'sond_picture', 'sond_thumbnail', 'sond_width', 'sond_height', 'sond_duration'];
const FILES: Field[] = ['sond_audio', 'sond_filename', 'attachments', 'sond_media_download'];
const FACTS: Field[] = ['sond_size', 'sond_extension', 'sond_mime_type'];

/**
 * No answer to a form holds the opinion: it is loaded, and what has changed is put wherever it stands. The rest may be
 * older than a reaction made meanwhile.
 */
async function refresh(sond_id: number, changed: Field[]) {
  try {
    const opinion = await fetchOpinionDetail(sond_id);
    const fields = changed.filter((field) => field in opinion).map((field) => [field, opinion[field]] as const);
    patchOpinion({ ...Object.fromEntries(fields), sond_id });
  } catch {
    void queryClient.invalidateQueries({ queryKey: opinionKeys.detail(sond_id), exact: true });
  }
}

export const refreshEdited = (sond_id: number) => refresh(sond_id, [...WORDS, ...REACH, ...MAIN, ...FILES, ...FACTS]);
export const refreshShared = (sond_id: number) => refresh(sond_id, ['shares', 'shares_count']);
