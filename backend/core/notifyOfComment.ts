import type { StoredComment, StoredOpinion } from '../rows/opinions';
import type { State } from '../state';
import { mentionedUsers } from './mentions';
import type { NotificationEvent } from './notificationEvents';
import { notify } from './notify';

/** Notifies everybody concerned by a new comment, each person only once, with the most specific event. */
export function notifyOfComment(state: State, opinion: StoredOpinion, comment: StoredComment): void {
  const { com_id, com_parent, com_type, com_text, com_user } = comment;
  const events = new Map<number, NotificationEvent>();
  const add = (user: number | undefined, event: NotificationEvent) => {
    if (user !== undefined && !events.has(user)) events.set(user, event);
  };
  for (const user of mentionedUsers(com_text)) add(user, 'mention');
  if (com_parent !== 0) add(state.comments.get(comment.sub_com_id ?? com_parent)?.com_user, 'reply');
  add(opinion.sond_user, com_type === 's' ? 'suggestion' : 'comment');
  const others = state.comments.filter((other) => other.com_sond === opinion.sond_id && other.com_id !== com_id);
  for (const { com_user: user } of others) add(user, 'commentOnSameOpinion');
  for (const [to, event] of events) {
    notify(state, event, { from: com_user, to, opinion: opinion.sond_id, comment: com_text });
  }
}
