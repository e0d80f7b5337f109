/*
 * Lists the calls about agoras with the exact fields that each answer must have, and defines the
 * shapes of agoras and memberships that they share. The test runner takes the default export,
 * calls it with the seeded state and sends the cases one after the other to a single back end.
 * Later cases therefore see the changes of earlier ones, and their order matters. Ids of seed rows
 * are read when the list is built, while ids that depend on earlier calls are read by functions
 * just before sending.
 */
import type { AgoraMember, AgoraMembership, AgoraRecord } from '@/core/records/agoras';
import type { UserRow } from '@/core/records/profile';
import { seedAgora } from '../../seeds/agoras';
import type { State } from '../../state';
import { isRequest } from '../../views/agoras';
import { file, form } from '../forms';
import { opinion } from '../opinionShapes';
import { userRow } from '../peopleShapes';
import type { Case } from '../calls.test';
import { emptyPage, list, nothing, page, record, some } from '../shape';

/**
 * `Required` turns optional fields into expected ones. The two user lists are left out because, of
 * the shapes here, just `suggestion` has them.
 */
type Detail = Required<Omit<AgoraRecord, 'users' | 'pending_users'>>;

/** An agora as in lists. */
export const agoraRecord = record<
  Omit<Detail, 'ago_presentation' | 'ago_creator' | 'pending_users_count' | 'opinions_count'>
>({
  ago_id: 'int',
  ago_title: 'text',
  ago_private: 'flag',
  ago_picture: 'address?',
  current_opinions_count: 'int',
  users_count: 'int',
});

const detail = record<Detail>({
  ...agoraRecord.fields,
  ago_presentation: 'text',
  ago_creator: 'int',
  pending_users_count: 'int',
  opinions_count: 'int',
});

/**
 * Takes the fields of a list entry, not of `detail`, and adds the users themselves to the counts.
 */
const suggestion = { fields: { ...agoraRecord.fields, users: some(userRow), pending_users: list(userRow) } };

const membership = record<AgoraMembership>({
  agm_agora: 'int',
  agm_user: 'int',
  agm_role: 'int',
  agm_status: '0/1',
  agm_type: '0/1',
});

/**
 * A user as in other lists, with the membership nested under `pivot`.
 */
const member = record<UserRow & Pick<AgoraMember, 'pivot'>>({
  ...userRow.fields,
  pivot: membership,
});

export default (state: State): Case[] => {
  const id = (key: string) => seedAgora(state, key).ago_id;
  // Awa administrates the first agora, has asked to join the second one, and has no relation to the third one.
  const [own, asked, open] = [id('carrefour'), id('man'), id('photo')];
  // Runs while the list is built, so it finds seed accounts. For an unknown name it gives
  // undefined, and JSON then drops the field from the body.
  const user = (username: string) => state.users.find((user) => user.user_username === username)?.user_id;
  // Looks for a request that is still waiting at the time of the call, since earlier cases change
  // the memberships.
  const userWithRequest = () =>
    state.memberships.find((membership) => membership.agm_agora === own && isRequest(membership))?.agm_user;
  // The newest row is the agora from `POST api/agoras`, so this is valid between that case and the
  // deletion at the end. Before or after, it would point to a seed agora.
  const createdId = () => state.agoras.all().at(-1)?.ago_id;
  const text = { ago_title: 'Lecteurs du soir', ago_presentation: 'Un chapitre, pas deux.', ago_private: true };
  // The order is part of the test: the third agora is opened while awa has no membership there,
  // and joined and left later. Likewise the second one shows no opinions while her request is
  // pending, before she withdraws it.
  return [
    {
      call: 'GET api/agoras',
      successWith: { agoras: some(agoraRecord), requests: some(agoraRecord), invitations: some(agoraRecord) },
    },
    { call: `GET api/agoras/${own}`, successWith: { agora: detail, membership_status: membership, votes: 'int' } },
    { call: `GET api/agoras/${open}`, successWith: { agora: detail, membership_status: null, votes: 'int' } },
    { call: 'GET api/agoras/999', wholeAnswer: { fields: { success: false } } },
    { call: `GET api/agoras/v2/opinions/${own}?page=2`, successWith: { opinions: page(opinion) } },
    { call: `GET api/agoras/v2/opinions/${asked}?page=1`, successWith: { opinions: emptyPage } },
    {
      call: `GET api/agoras/last_opinions/${own}/2020-01-01%2000:00:00`,
      wholeAnswer: { fields: { last_opinions: 'int', users: some('address'), opinions: some(opinion) } },
    },
    {
      call: 'GET api/agoras/agora-to-know',
      successWith: { agoras: some(suggestion), muted_agoras: list({ fields: { muted_agora_id: 'int' } }) },
    },
    { call: 'POST api/agoras/agora-to-know/mute', body: { ago_id: open }, wholeAnswer: nothing },
    { call: `GET api/agoras/users/${own}?paginate&page=3`, successWith: { members: page(member) } },
    { call: `GET api/agoras/users/${own}?paginate&page=1&search=`, successWith: { members: page(member) } },
    { call: `GET api/agoras/pending_users/${own}?paginate&page=1`, successWith: { members: page(member) } },
    {
      call: `GET api/agoras/members/${own}?paginate&page=1`,
      successWith: { members: page(member), requests: page(member) },
    },
    { call: 'POST api/agoras/join', body: { agm_agora: open }, successWith: { info: membership, moderator: 'int' } },
    { call: 'POST api/agoras/members/leave-agora', body: { agm_agora: open } },
    { call: 'POST api/agoras/members/delete-join', body: { agm_agora: asked }, wholeAnswer: nothing },
    { call: 'POST api/agoras/invite', body: { agm_agora: own, agm_user: user('chloe') } },
    {
      call: 'POST api/agoras/members/remove',
      body: { agm_agora: own, agm_user: user('chloe') },
      successWith: { agora: membership },
    },
    {
      call: 'POST api/agoras/moderate-request',
      // A function, so that the request is picked when this case is sent. Status 1 admits the
      // user.
      body: () => ({ agm_status: 1, agm_user: userWithRequest(), agm_agora: own }),
    },
    {
      call: `POST api/agoras/${own}/give_privilege`,
      // Picks a member with role 0, so that the change to role 2 is a real promotion.
      body: () => ({
        agm_agora: own,
        agm_user: state.memberships.find((member) => member.agm_agora === own && member.agm_role === 0)?.agm_user,
        agm_role: 2,
      }),
    },
    { call: 'POST api/agoras', body: text, successWith: { agora: { fields: { ago_id: 'int', ago_title: 'text' } } } },
    { call: () => `PUT api/agoras/${createdId()}`, body: { ...text, ago_private: false } },
    {
      call: 'POST api/agoras/cover-image',
      // Form fields are text, hence the conversion of the id. The form is built late because the
      // agora doesn't exist when the list is made.
      body: () => form({ image: file('photos/owl.jpg'), ago_id: String(createdId()) }),
    },
    { call: () => `DELETE api/agoras/${createdId()}` },
  ];
};
