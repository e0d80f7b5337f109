/*
 * Builds and sends the push notifications for likes, comments and mentions under a clip. Likes and
 * comments go through notifyUser, which addresses a user id, and mentions go straight to postPush
 * with a token. Nothing is awaited, so callers continue at once.
 */
import { fullName } from '@/core/people/person';
import { postPush, sendPushToUser } from '@/core/push/sendPushToUser';
import type { CommentRecord, OpinionRecord } from '@/core/records/opinions';
import { session } from '@/core/session/session';
import { renderTextNotification } from '@/core/text/markup';
import { text } from '@/i18n/i18n';

// These push notifications are always in French. Users get none for their own actions.

const pathOf = (sond_id: number | string) => `/opinion/select/0/${sond_id}`;

/** Removes all digits, and with them the ids of mentions. */
const withoutDigits = (words: string | null | undefined) => (words ?? '').replace(/\d/g, '');

/**
 * Compares the recipient with the signed-in user. If user 9 replies to user 7 under their own
 * opinion, pushComment calls this for both, but only 7 is notified.
 */
function notifyUser(user_id: number, action: string, body: string, path: string) {
  const { user } = session.state();
  if (user_id !== user.user_id)
    void sendPushToUser(user_id, () => ({ title: `${fullName(user)} ${action}`, body, path }));
}

export function pushLike({ com_user, com_type, com_text, com_sond }: CommentRecord) {
  const kind = com_type === 'c' ? 'commentaire' : 'suggestion';
  notifyUser(com_user, `a liké votre ${kind} :`, renderTextNotification(com_text), pathOf(com_sond));
}

type Sent = { opinion: OpinionRecord; com_type?: CommentRecord['com_type']; replyTo?: CommentRecord };

/**
 * A reply takes precedence over com_type, so replying with a suggestion still says `a répondu:`.
 * Those mentioned get the opinion's caption as the body, not the words of the comment.
 */
export function pushComment({ opinion, com_type, replyTo }: Sent, words: string, mentioned: string[]) {
  const path = pathOf(opinion.sond_id);
  const action = replyTo ? 'a répondu:' : com_type === 's' ? 'a suggéré:' : 'a commenté:';
  if (replyTo) notifyUser(replyTo.com_user, action, withoutDigits(words), path);
  notifyUser(opinion.sond_user, action, withoutDigits(words), path);

  const title = `${fullName(session.state().user)} ${text('opinion:vousAMentionnéDansUnCommentaire')}`;
  for (const token of mentioned) void postPush(token, { title, body: withoutDigits(opinion.sond_caption), path });
}
