import { SECOND } from '../core/Clock';
import type { StoredComment, StoredOpinion } from '../rows/opinions';
import type { State } from '../state';
import { threads, type Comment, type Reply } from './content/comments';
import { seedPoll, seedReactions } from './engagement';
import { seedMedia } from './media';
import { seedOpinion, seedText, targetOf } from './opinions';
import { seedUser } from './people';

/** Spreads the comments from the publication of the opinion until now. Replies follow soon after their comment. */
export function seedComments(state: State): void {
  for (const { under, comments } of threads) {
    const opinion = seedOpinion(state, under);
    const old = under === 'awa-epinglee'; // one opinion has comments from an old version of the app
    const start = Date.parse(opinion.sond_created_at);
    const step = (state.clock.ms() - start) / (comments.length + 1);
    comments.forEach((content, index) => {
      const time = start + step * (index + 0.6);
      const comment = addComment(state, opinion, content, { time, answered: null, old });
      const replies: StoredComment[] = [];
      for (const reply of content.replies ?? []) {
        const answered = replies[reply.answers ?? -1] ?? comment;
        const pause = Math.min(step / 8, 400 * SECOND);
        const replyTime = time + pause * (replies.length + 1);
        replies.push(addComment(state, opinion, reply, { time: replyTime, answered, old }));
      }
    });
  }
}

function addComment(
  state: State,
  opinion: StoredOpinion,
  content: Comment | Reply,
  { time, answered, old }: { time: number; answered: StoredComment | null; old: boolean },
): StoredComment {
  const date = new Date(time).toISOString();
  const media = content.file ? seedMedia(state, content.file) : null;
  const comment = state.comments.insert({
    com_sond: opinion.sond_id,
    com_user: seedUser(state, content.by).user_id,
    com_type: 'suggestion' in content ? 's' : 'c',
    com_text: seedText(state, content.text),
    com_parent: answered ? answered.com_parent || answered.com_id : 0,
    sub_com_id: answered?.com_id ?? null,
    com_date_created: date,
    com_date_updated: date,
    media: media?.kind === 'audio' ? { ...media, duration: (media.duration ?? 0) * SECOND } : media, // voice notes: ms
    old,
  });
  const target = { ...targetOf(state, opinion), comment: comment.com_id, author: comment.com_user, since: date };
  seedReactions(state, target, content.reactions ?? [], comment.com_id);
  if ('poll' in content && content.poll) seedPoll(state, target, content.poll, comment.com_id);
  return comment;
}
