import { MINUTE } from '../core/Clock';
import type { StoredMedia } from '../core/Media';
import { storeMessage } from '../core/sendMessage';
import type { StoredMessage } from '../rows/chatsAgorasStories';
import type { State } from '../state';
import { conversations } from './content/chats';
import { stories } from './content/stories';
import { seedMedia } from './media';
import { seedUser } from './people';

const BENS_AUTOMATIC_ANSWERS = [
  'Ha! Tell me more. Slowly, I have flour on both hands.',
  'D’accord. (I looked it up. It means yes.)',
  'Give me five minutes, something in the oven is making decisions without me.',
  'Vraiment ? I did not see that coming.',
  'I read it twice. The second time was even better.',
  'My French teacher would like to frame this sentence.',
];

/** Needs the seeds of people and stories. */
export function seedChats(state: State): void {
  const { clock } = state;
  const awa = seedUser(state, 'awa').user_id;
  const stored = new Map<string, { message: StoredMessage; files: StoredMedia[] }>();
  const keyOf = (partner: string, place: number) => `${partner} ${place}`;
  const allMessages = conversations.flatMap((conversation) =>
    conversation.messages.map((content, place) => ({ conversation, content, place })),
  );

  // Oldest first, so that a message exists before others refer to it.
  for (const { conversation, content, place } of allMessages.sort((a, b) => b.content.minutes - a.content.minutes)) {
    const { with: username, unread = 0, messages } = conversation;
    const partner = seedUser(state, username).user_id;
    const isOwn = content.from === 'awa';
    // The partner has read a message of awa if an answer follows. Awa has read all but the last `unread` ones.
    const hasAnswer = messages.slice(place).some(({ from }) => from === 'them');
    const read = isOwn ? hasAnswer : place < messages.length - unread;
    const answered = content.answers === undefined ? undefined : stored.get(keyOf(username, content.answers));
    const source = content.forwards && stored.get(keyOf(content.forwards.with, content.forwards.message));
    const files = source?.files ?? (content.files ?? []).map((path) => seedMedia(state, path));
    const message = storeMessage(
      state,
      {
        sender_id: isOwn ? awa : partner,
        receiver_id: isOwn ? partner : awa,
        // The app sends the word "null" if there is no text.
        chat_messages_text: source?.message.chat_messages_text ?? content.text ?? 'null',
        chat_messages_datetime: clock.ago(content.minutes * MINUTE),
        read,
        delivered: read,
        message_parent_id: answered?.message.chat_messages_id ?? null,
        forwarded_from: source?.message.chat_messages_id ?? null,
        story_id: content.story ? storyOf(state, content.story) : null,
      },
      files,
    );
    stored.set(keyOf(username, place), { message, files });
  }

  for (const { with: username, muted, messages } of conversations) {
    const partner = seedUser(state, username);
    if (muted) state.mutedChats.add(awa, partner.user_id);
    const lastAnswer = messages.findLast(({ from }) => from === 'them');
    const answeredAt = lastAnswer ? clock.ago(lastAnswer.minutes * MINUTE) : '';
    if (answeredAt > (partner.user_last_activity ?? '')) partner.user_last_activity = answeredAt;
  }
  seedUser(state, 'ben').automatic_answers = BENS_AUTOMATIC_ANSWERS;
}

function storyOf(state: State, key: string): number | null {
  const content = stories.find((story) => story.key === key);
  return state.stories.find((story) => story.caption_text === content?.text)?.story_id ?? null;
}
