import { HOUR } from '../core/Clock';
import type { State } from '../state';
import { seedAgora } from './agoras';
import { notices, type Notice } from './content/notifications';
import { seedOpinion } from './opinions';
import { seedUser } from './people';

/** The newest notifications, which no page of the list has contained yet. */
const UNDELIVERED = 3;
/** The newest notifications, which the app has not confirmed yet. */
const UNCONFIRMED = 5;

/** Adds one notification of each kind and many more. They refer to existing seed data. */
export function seedNotifications(state: State): void {
  const rows = notices.map((notice, index) => {
    return {
      notif_user: seedUser(state, 'awa').user_id,
      notif_from: seedUser(state, notice.by).user_id,
      notif_event: notice.event,
      notif_created: state.clock.ago(notice.hours * HOUR),
      ...textsOf(state, notice),
      notif_opid: notice.opinion ? seedOpinion(state, notice.opinion).sond_id : null,
      notif_agoid: notice.agora ? seedAgora(state, notice.agora).ago_id : null,
      notif_story_id: notice.event === 'storyReply' ? (lastMessage(state, notice)?.story_id ?? null) : null,
      notif_gift: state.giftTypes.find((giftType) => giftType.type_recom_tag === notice.gift)?.type_recom_id ?? null,
      notif_reaction: notice.event === 'opinionReaction' ? reactionOf(state, notice) : null,
      notif_french_only: notice.event === 'birthday' && notice.by === 'marcus_ade',
      opened: index % 3 === 0 && index >= UNCONFIRMED ? (1 as const) : (0 as const),
      delivered: index >= UNDELIVERED,
      confirmed: index >= UNCONFIRMED,
    };
  });
  // The seed content starts with the newest one.
  for (const row of rows.reverse()) state.notifications.insert(row);
}

/** The comment or message that a notification is about. */
function textsOf(state: State, notice: Notice) {
  const { event, by, opinion, text } = notice;
  const none = { notif_comtext: null, notif_message: null };
  if (event === 'message' || event === 'storyReply') {
    return { ...none, notif_message: lastMessage(state, notice)?.chat_messages_text ?? '' };
  }
  if (event === 'welcome') return { ...none, notif_message: text ?? null };
  if (text || !opinion || ['vote', 'opinionReaction', 'share', 'gift'].includes(event)) {
    return { ...none, notif_comtext: text ?? null };
  }
  // Without a text in the seed content, the notification is about an existing comment: of awa if the sender likes it, else
  // of the sender.
  const author = seedUser(state, ['commentReaction', 'topComment'].includes(event) ? 'awa' : by).user_id;
  const { sond_id } = seedOpinion(state, opinion);
  const comment = state.comments.find(
    (comment) => comment.com_sond === sond_id && comment.com_user === author && comment.com_parent === 0,
  );
  return { ...none, notif_comtext: comment?.com_text ?? null };
}

/** The sender's last message to awa, or the last reply to a story of hers. */
function lastMessage(state: State, { event, by }: Notice) {
  const [sender, awa] = [seedUser(state, by).user_id, seedUser(state, 'awa').user_id];
  const messages = state.messages.filter((message) => message.sender_id === sender && message.receiver_id === awa);
  return messages.findLast((message) => (message.story_id !== null) === (event === 'storyReply'));
}

/** The sender's reaction to the opinion. Adds one if there is none. */
function reactionOf(state: State, { by, opinion, hours }: Notice): number {
  const sout_user = seedUser(state, by).user_id;
  const sout_opinion = seedOpinion(state, opinion ?? '').sond_id;
  const date = state.clock.ago(hours * HOUR);
  const reaction =
    state.reactions.find(
      (reaction) =>
        reaction.sout_user === sout_user && reaction.sout_opinion === sout_opinion && reaction.sout_comment === 0,
    ) ??
    state.reactions.insert({
      sout_user,
      sout_opinion,
      sout_comment: 0,
      sout_story: null,
      sout_type: 'LOVE',
      sout_created: date,
      sout_updated: date,
    });
  return reaction.sout_id;
}
