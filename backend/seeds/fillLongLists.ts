import { addOpinion } from '../core/addOpinion';
import { attach } from '../core/attachments';
import { HOUR, MINUTE } from '../core/Clock';
import { storeMessage } from '../core/sendMessage';
import type { State } from '../state';
import { buddyIds } from '../views/people';
import { conversations } from './content/chats';
import { media } from './content/media';
import { opinions } from './content/opinions';
import { seedMedia } from './media';
import { seedText } from './opinions';
import { seedUser } from './people';

const HOME_OPINIONS = 300;
const BEN_OPINIONS = 500;
const MESSAGES = 2000;
/** Used in turn, so that Home has opinions with all layouts. */
const ATTACHMENT_COUNTS = [0, 0, 1, 0, 3, 0, 0, 6];

/** The item at `index`. After the last item, the first one follows again. */
const inTurn = <Item>(items: readonly Item[], index: number) => items[index % items.length] as Item;

/** Adds long lists for awa after the seed data: her Home, ben's profile, and her conversation with ben. */
export function fillLongLists(state: State): void {
  const { clock } = state;
  const awa = seedUser(state, 'awa').user_id;
  const ben = seedUser(state, 'ben').user_id;
  const captions = opinions.map(({ text }) => seedText(state, text));
  const files = media
    .filter(({ kind }) => kind === 'image' || kind === 'video')
    .map(({ path }) => seedMedia(state, path));
  const authors = buddyIds(state, awa).filter(
    (id) => id !== ben && state.users.get(id)?.state === 'active' && !state.mutes.has(awa, id),
  );

  for (let index = 0; index < HOME_OPINIONS; index++) {
    const sond_created_at = clock.ago(8 * HOUR + index * 11 * MINUTE);
    const { sond_id } = addOpinion(state, {
      sond_user: inTurn(authors, index),
      sond_created_at,
      sond_caption: `${index + 1}. ${inTurn(captions, index)}`,
      media: inTurn(files, index * 7),
    });
    const attachments = Array.from({ length: inTurn(ATTACHMENT_COUNTS, index) }, (_, tile) =>
      inTurn(files, index * 7 + tile + 1),
    );
    attach(state, 'opinion', sond_id, attachments, sond_created_at);
  }

  for (let index = 0; index < BEN_OPINIONS; index++) {
    addOpinion(state, {
      sond_user: ben,
      sond_created_at: clock.ago(320 * HOUR + index * 9 * HOUR),
      sond_caption: `${index + 1}. ${inTurn(captions, index)}`,
      media: index % 3 === 0 ? inTurn(files, index) : null,
    });
  }

  const seeded = conversations.flatMap(({ messages }) => messages);
  const texts = seeded.flatMap(({ text }) => text ?? []);
  const oldestMinutes = Math.max(...seeded.map(({ minutes }) => minutes));
  for (let index = 0; index < MESSAGES; index++) {
    const isOwn = inTurn([true, false, false, true, true, false, true], index);
    storeMessage(
      state,
      {
        sender_id: isOwn ? awa : ben,
        receiver_id: isOwn ? ben : awa,
        chat_messages_text: `${index + 1}. ${inTurn(texts, index)}`,
        chat_messages_datetime: clock.ago((oldestMinutes + (MESSAGES - index) * 47) * MINUTE),
        read: true,
        delivered: true,
      },
      index % 25 === 0 ? [inTurn(files, index / 25)] : [],
    );
  }
}
