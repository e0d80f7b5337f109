/*
 * Covers the calls about relations between users: buddies, fans, invites, blocks and mutes. The
 * row shapes spread the fields of shared user shapes and add a pivot for the relation. The
 * exported function looks up user ids in the given state and puts them into paths and bodies. The
 * calls that read come first and those that change relations come after them.
 */
import type {
  AudienceLists,
  BuddyRow,
  BuddySuggestion,
  BuddyToKnow,
  FanRow,
  RelationInfo,
  RequestRow,
} from '@/core/records/audience';
import type { State } from '../../state';
import { buddyPivot, flatUserRow, profilePicture, userRow, userRowWithRelations } from '../peopleShapes';
import type { Case } from '../calls.test';
import { list, orAbsent, page, record, some } from '../shape';

const buddyRow = record<BuddyRow>({ ...flatUserRow.fields, pivot: buddyPivot });
/**
 * The pivot of a fan holds just a date, so buddyPivot doesn't fit here. The same row serves both
 * directions, fans and fan_of.
 */
const fanRow = record<FanRow>({ ...flatUserRow.fields, pivot: { fields: { fan_created: 'date' } } });
/**
 * Has the same pivot as a buddy row, but on userRow instead of flatUserRow. The paged invite lists
 * use it too.
 */
const relationRow = record<RequestRow>({ ...userRow.fields, pivot: buddyPivot });

/**
 * The profile stands after the spread, so it replaces a profile that comes with the spread fields.
 * In the opposite order the cover and the description could be lost.
 */
const suggestion = record<BuddySuggestion>({
  ...userRowWithRelations.fields,
  profile: record<BuddySuggestion['profile']>({
    ...profilePicture.fields,
    prof_cover: 'address?',
    prof_description: 'text?',
  }),
});

/** The first and last entries have an empty `buddy`. */
const buddyToKnow = record<BuddyToKnow>({
  buddy: {
    fields: Object.fromEntries(Object.entries(suggestion.fields).map(([name, shape]) => [name, orAbsent(shape)])),
  },
  common_friends: list({ fields: { profile: profilePicture } }),
  common_friends_count: 'int',
});

/**
 * Friend and invite lists carry a pivot; followers, followings and blocked users are plain rows
 * without one.
 */
const audience = record<AudienceLists>({
  user_id: 'int',
  friends_invited: some(relationRow),
  friends_accepted: some(relationRow),
  followers: some(userRow),
  followings: some(userRow),
  invite_received: some(relationRow),
  invite_sent: some(relationRow),
  blocked: some(userRow),
});

export default (state: State): Case[] => {
  // Gives undefined for an unknown username instead of throwing. A path would then end in the text
  // "undefined", so a renamed seed user shows up as a failing call.
  const id = (username: string) => state.users.find((user) => user.user_username === username)?.user_id;
  // The names on the left take the ids by position, so both lists must keep the same order.
  const [awa, ben, chloe, dan, kim] = ['awa', 'ben', 'chloe', 'dan', 'kim'].map(id);
  // The order of the changes matters. Chloe is requested, cancelled and requested again, so that
  // an invitation is there to refuse; that refusal is sent as chloe and names awa. Dan is approved
  // before he is deleted as a buddy.
  return [
    { call: `GET api/user/audience/${awa}`, successWith: { audience: some(audience) } },
    { call: `GET api/user/audience/buddies/${awa}?page=1`, wholeAnswer: { fields: { buddies: page(buddyRow) } } },
    { call: `GET api/user/audience/fans/${awa}?page=2`, wholeAnswer: { fields: { fans: page(fanRow) } } },
    { call: `GET api/user/audience/fan-of/${awa}?page=1`, wholeAnswer: { fields: { fan_of: page(fanRow) } } },
    {
      call: `GET api/user/audience/invite-received/${awa}?page=1`,
      wholeAnswer: { fields: { invite: page(relationRow) } },
    },
    { call: `GET api/user/audience/invite-sent/${awa}?page=1`, wholeAnswer: { fields: { invite: page(relationRow) } } },
    { call: `GET api/user/audience/blocked/${awa}?page=1`, wholeAnswer: { fields: { blocked: page(flatUserRow) } } },
    { call: 'GET api/user/get-muted-users', wholeAnswer: { fields: { muted_users: some(flatUserRow) } } },
    { call: 'GET api/user/get-muted-users-number', wholeAnswer: { fields: { muted_nb: 'int/digits' } } },
    { call: 'GET api/user/get-buddies', wholeAnswer: { fields: { buddies: some(flatUserRow) } } },
    { call: 'GET api/user/buddies-you-may-want-to-know', successWith: { result: some(suggestion) } },
    { call: 'GET api/user/v2/buddies-to-know', successWith: { result: some(buddyToKnow) } },
    {
      call: `GET api/profile/user-relation-info/${ben}`,
      wholeAnswer: record<RelationInfo>({
        is_friend: true, // they are buddies
        is_fan: 'true/false',
      }),
    },
    { call: 'POST api/profile/request-buddy', body: { user_id: chloe } },
    { call: 'DELETE api/profile/request-cancel-buddy', body: { user_id: chloe } },
    { call: 'POST api/profile/v2/request-buddy', body: { user_id: chloe } },
    { call: 'POST api/profile/refuse-buddy-invitation', body: { user_id: awa }, as: 'chloe' },
    { call: 'POST api/profile/approve-request-buddy', body: { user_id: dan } },
    { call: 'DELETE api/profile/delete-buddy', body: { user_id: dan } },
    { call: 'POST api/profile/fan-treatment', body: { user_id: chloe }, successWith: { notification: true } },
    { call: 'POST api/profile/blocked', body: { user_id: chloe } },
    { call: 'POST api/profile/mute', body: { user_id: chloe } },
    { call: 'POST api/profile/unmute', body: { user_id: kim } },
  ];
};
