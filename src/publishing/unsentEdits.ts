import type { Unsent } from '@/core/records/publishing';
import { storage } from '@/core/storage/storage';
import type { Edit } from './opinionForms';

/** The edits of an opinion that have not arrived, oldest first. Each holds all of those before it. */
export const unsentEdits = (sond_id: number) =>
  (storage.unsentPublications.get() ?? []).filter(
    ({ kind, what }) => kind === 'edit' && (what as Edit).edited.sond_id === sond_id,
  ) as Unsent<Edit>[];
