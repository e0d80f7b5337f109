import type { StoredAttachment } from '../rows/opinions';
import type { State } from '../state';
import type { StoredMedia } from './Media';

type Model = StoredAttachment['attach_model'];

/** The attachments of an opinion or a chat message, in order. */
export function attachedTo(state: State, model: Model, id: number): StoredAttachment[] {
  return state.attachments
    .filter((attachment) => attachment.attach_model === model && attachment.attach_model_id === id)
    .sort((a, b) => (a.attach_index ?? 0) - (b.attach_index ?? 0));
}

/** Adds files after the existing ones. */
export function attach(state: State, model: Model, id: number, files: StoredMedia[], at = state.clock.now()): void {
  const last = attachedTo(state, model, id).at(-1)?.attach_index ?? 0;
  files.forEach((media, place) =>
    state.attachments.insert({
      attach_model: model,
      attach_model_id: id,
      attach_index: last + place + 1,
      attach_created_at: at,
      attach_updated_at: at,
      media,
    }),
  );
}
