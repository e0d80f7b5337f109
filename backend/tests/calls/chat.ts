/*
 * Covers conversations: listing, reading, muting, sending, forwarding and deleting messages, and
 * the authorisation of a broadcast channel. One message shape serves the conversation list, the
 * threads and the answer to a sent message. Some calls and bodies are functions, because they need
 * the id of a message that exists only after an earlier call.
 */
import type { ChatMessage, Conversation } from '@/core/records/chat';
import type { State } from '../../state';
import { file, form } from '../forms';
import { attachment } from '../opinionShapes';
import { userRow } from '../peopleShapes';
import type { Case } from '../calls.test';
import { absent, list, oneOf, orNull, page, record, some, type Shape } from '../shape';

/**
 * The shape contains itself, through the parent and the forwarded message. The arrow functions put
 * off reading the constant until it is set; naming it directly would throw while the module loads.
 * The written type is needed too, as TypeScript can't infer one from a value that refers to
 * itself.
 */
const message: Shape = record<ChatMessage>({
  chat_messages_id: 'int',
  sender_id: 'int',
  receiver_id: 'int',
  chat_messages_text: 'text',
  chat_messages_datetime: 'date',
  chat_messages_status: oneOf('no', 'yes'),
  message_parent_id: 'int?',
  message_parent: orNull(() => message),
  forwarded: 'flag',
  forwarded_message: orNull(() => message),
  story: orNull({
    fields: {
      story_id: 'int',
      user_id: 'int',
      caption_text: 'text',
      attach_type: oneOf('image', 'video', 'audio', null),
      attach_url: 'address?',
    },
  }),
  attachments: list(attachment),
  sender: absent,
});

/**
 * The entries of connection_status may be of any kind, so just the list around them is described.
 */
const conversation = record<Conversation>({
  ...userRow.fields,
  user_last_activity: 'date?',
  connection_status: list('any'),
  sent_messages_count: 'int',
  sent_messages: list(message),
});

/**
 * Without "as const" the kinds would widen to string and no longer fit the type of a shape. Pages
 * 1 and 3 of the same thread both use it.
 */
const thread = {
  user: { fields: { ...userRow.fields, connection_status: list('any') } },
  user_blocked: 'true/false',
  auth_user_muted_conversation: 'true/false',
  messages: page(message),
} as const;

/** The app gives its unsent messages such ids, from the time. The server doesn't know them. */
const UNSENT_ID = 1735200000000;

export default (state: State): Case[] => {
  // Returns a number, or undefined for an unknown username. The form body turns it into text with
  // String, while the plain object bodies pass it as it is.
  const id = (username: string) => state.users.find((user) => user.user_username === username)?.user_id;
  // A function, because the newest message changes as messages are sent. With no messages at all
  // it gives undefined.
  const last = () => state.messages.all().at(-1)?.chat_messages_id;
  // Unread messages are asked for before the call that reads them, and unmute follows mute.
  // Deleting the last message comes after the calls that send and forward.
  return [
    { call: 'GET api/my-messages?paginate&page=1', successWith: { list: page(conversation) } },
    {
      call: `GET api/one/${id('mariam_t')}/unreadmessages`,
      wholeAnswer: { fields: { user_blocked: 'true/false', messages: some(message) } },
    },
    { call: `GET api/one/${id('ben')}?paginate&page=1`, successWith: thread },
    { call: `GET api/one/${id('ben')}?paginate&page=3`, successWith: thread },
    { call: `POST api/one/${id('mariam_t')}/read`, wholeAnswer: { fields: { count: 'int' } } },
    { call: `PUT api/one/${id('mariam_t')}/mute` },
    { call: `PUT api/one/${id('mariam_t')}/unmute` },
    {
      call: 'POST api/user/v2/sendMessage',
      body: form({
        receiver_id: String(id('fay')),
        chat_messages_text: 'null',
        attachments: '1',
        attachment_1: file('photos/kite.jpg', 'image/jpeg'),
        attachment_type_1: 'image',
      }),
      successWith: { message },
    },
    { call: 'POST api/sendMessage', body: { receiver_id: id('fay'), chat_messages_text: 'https://vokari.example' } },
    {
      call: 'POST api/forwardMessages',
      // Mixes an id from the state with an unsent one, and expects no refusal. Deleting the unsent
      // id alone, below, expects 404.
      body: () => ({ receiver_id: id('gloria_a'), message_ids: [last(), UNSENT_ID] }),
    },
    { call: () => `DELETE api/messages/${last()}` },
    {
      call: `DELETE api/messages/${UNSENT_ID}`,
      status: 404,
      wholeAnswer: { fields: { success: false, message: 'text' } },
    },
    { call: 'POST api/one/delete-inbox', body: { user_id: id('jon') } },
    { call: 'POST api/one/delete-conversation', body: { user_id: id('kim') } },
    { call: 'POST api/user/update-show-last-seen', body: { user_show_last_seen: false } },
    {
      call: 'POST broadcasting/auth',
      body: { socket_id: '1.2', channel_name: `Vokari.Models.User.${id('awa')}` },
      wholeAnswer: { fields: { auth: 'text' } },
    },
  ];
};
