import type { Unsent } from '@/core/records/publishing';
import { perSession } from '@/core/session/perSession';
import { storage } from '@/core/storage/storage';
import type { Edit } from './editForm';

/** The last one of each opinion that has arrived. `isSeen`: the opinion was loaded since. */
export const arrivedEdits = perSession(() => new Map<number, { item: Unsent<Edit>; isSeen?: boolean }>());

/** The edits that no list shows yet, oldest first. Each begins with what the one before it holds. */
export function unseenEdits(sond_id: number): Unsent<Edit>[] {
  const last = arrivedEdits().get(sond_id);
  const stored = (storage.unsentPublications.get() ?? []) as Unsent<Edit>[];
  const left = stored.filter(({ kind, what }) => kind === 'edit' && what.edited.sond_id === sond_id);
  return last && !last.isSeen ? [last.item, ...left] : left;
}
