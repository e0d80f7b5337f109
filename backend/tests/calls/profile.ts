/*
 * Covers viewing a profile, its opinions and its short info, and editing its data, badges and
 * images. Profiles of different users share one details shape, while three users must give a
 * refusal with a reason. The edits are made on awa, whose id is looked up in the given state.
 */
import type { ProfileDetails, ProfileEditData } from '@/core/records/profile';
import type { State } from '../../state';
import { file, form } from '../forms';
import { opinion } from '../opinionShapes';
import { fullUser, relations, userRow } from '../peopleShapes';
import type { Case } from '../calls.test';
import { list, oneOf, orNull, page, record, some } from '../shape';

/**
 * Combines the full user with the relation fields, then adds the counts. Where two parts share a
 * name, the later one wins, so the counts must stay after the spreads.
 */
const details = record<ProfileDetails>({
  ...fullUser.fields,
  ...relations.fields,
  friends_accepted_count: 'int',
  friends_invited_count: 'int',
  followers_count: 'int',
  followings_count: 'int',
  sond_soutiens_count: 'int/digits', // the server sends it as text
  opinions_count: 'int',
  votes_count: 'int',
  top_comments_count: 'int',
  top_suggestions_count: 'int',
  muters_friends: 'flag',
});

/**
 * The civility may be an empty text here but not null. Categories are ids, and the nested profile
 * has just optional texts.
 */
const editData = record<ProfileEditData>({
  user_civility: oneOf('M', 'F', 'A', ''),
  user_surname: 'text',
  user_name: 'text',
  user_username: 'text',
  user_pays: 'int?',
  user_ville: 'text',
  user_email: 'text',
  user_visible: 'flag?',
  categories: list('int'),
  profile: record<ProfileEditData['profile']>({
    prof_title: 'text?',
    prof_description: 'text?',
    prof_email: 'text?',
    prof_site_web: 'text?',
    prof_phone: 'text?',
    prof_birthday: 'text?',
  }),
});

/**
 * The pinned opinion comes beside the page of opinions, not within it, and is null when there is
 * none.
 */
const opinions = { opinions: page(opinion), pinned_opinion: orNull(opinion) };

export default (state: State): Case[] => {
  const id = (username: string) => state.users.find((user) => user.user_username === username)?.user_id;
  // Gives the answer for a profile that can't be shown: refused('BLOCKED') expects success false
  // and exactly BLOCKED as type, so a wrong reason fails as well. The "as const" keeps false and
  // the kinds as literal types.
  const refused = (type: string) => ({ fields: { success: false, type: oneOf(type) } }) as const;
  // The first edit keeps awa's own username and must pass. The second asks for Ben with a capital
  // and must get 422, as ben is taken, so the case of the letters makes no difference. In the
  // image forms publish is the text 0 or 1, and the first caption is the word null, not a null
  // value.
  return [
    { call: `GET api/profile/user-profile-details/${id('awa')}`, successWith: { user_profile_details: details } },
    { call: `GET api/profile/user-profile-details/${id('ben')}`, successWith: { user_profile_details: details } },
    { call: `GET api/profile/user-profile-details/${id('gus')}`, wholeAnswer: refused('BLOCKED') },
    { call: `GET api/profile/user-profile-details/${id('hal')}`, wholeAnswer: refused('SUSPENDED') },
    { call: `GET api/profile/user-profile-details/${id('ivy')}`, wholeAnswer: refused('DEACTIVATED') },
    { call: `GET api/profile/user-profile-opinions/${id('awa')}?page=1`, successWith: opinions },
    // The path takes a username or an id.
    { call: 'GET api/profile/user-profile-info/ben', successWith: { user_profile_info: some(userRow) } },
    {
      call: `GET api/profile/user-profile-info/${id('ben')}?page=1`,
      successWith: { user_profile_info: some(userRow) },
    },
    { call: 'GET api/profile/user-profile-info/nobody', wholeAnswer: { fields: { success: false } } },
    { call: 'GET api/user/edit-profile', successWith: { data: editData } },
    {
      call: `PUT api/profiles/${id('awa')}`,
      body: { user_username: 'awa', user_surname: 'Awa', user_name: 'Koné', user_pays: 15, categories: [] },
    },
    {
      call: `PUT api/profiles/${id('awa')}`,
      body: { user_username: 'Ben' },
      status: 422,
      wholeAnswer: { fields: { success: false, error: oneOf('The nickname is already taken') } },
    },
    {
      call: 'PUT api/user/update-badges',
      body: {
        user_badge_goal: 'love',
        user_badge_business: 'arts',
        user_badge_hobby: 'music',
        user_badge_food: 'rice',
        user_badge_color: 'blue',
      },
    },
    {
      call: 'POST api/users/profile-image',
      body: form({ image: file('photos/coffee.jpg'), caption: 'null', publish: '0' }),
    },
    {
      call: 'POST api/users/cover-image',
      body: form({ image: file('photos/coffee.jpg'), caption: 'Un café et ça repart', publish: '1' }),
    },
  ];
};
