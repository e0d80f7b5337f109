import type { Unsent } from '@/core/records/publishing';
import { perSession } from '@/core/session/perSession';
import { storage } from '@/core/storage/storage';
import type { Edit } from './editForm';

/** The last one of each opinion that has arrived, until the opinion is loaded. */
export const arrivedEdits = perSession(() => new Map<number, Unsent<Edit>>());

/** The edits that no list shows yet and that are wanted, oldest first. Each begins with what the one before it holds. */
export function pendingEdits(sond_id: number): Unsent<Edit>[] {
  const arrived = arrivedEdits().get(sond_id);
  const stored = (storage.unsentPublications.get() ?? []) as Unsent<Edit>[];
  const left = stored.filter(
    ({ kind, content, state }) => kind === 'edit' && content.edited.sond_id === sond_id && state !== 'cancelling',
  );
  return arrived ? [arrived, ...left] : left;
}
