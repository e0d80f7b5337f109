import type { OpinionRecord } from '@/core/records/opinions';
import type { OpinionPayload } from './payloads';

/** Hands a new opinion over. Progress shows under the header; the end is told by a toast or a dialog. */
export async function publishOpinion(_payload: OpinionPayload): Promise<void> {}

/** The same for an edit. `edited` is the opinion as it was when the edit began. */
export async function updateOpinion(_edited: OpinionRecord, _payload: OpinionPayload): Promise<void> {}
