import type { UserSettings } from '@/core/records/settings';
import type { State } from '../../state';
import { file, form } from '../forms';
import type { Case } from '../calls.test';
import { nothing, oneOf, record } from '../shape';

const settings = record<UserSettings>({
  user_lang_session: oneOf('fr', 'en'),
  user_langue: oneOf('fr', 'en'),
  user_tagged_by: oneOf('EVERYBODY', 'BUDDIES_AND_FOLLOWERS', 'NOBODY'),
  user_email_notification: 'flag',
});

export default (state: State): Case[] => [
  {
    call: `GET api/user/get-user-settings/${state.users.find((user) => user.user_username === 'awa')?.user_id}`,
    successWith: { user_settings: settings },
  },
  { call: 'POST api/user/set-user-settings', body: { user_langue: 'en' } },
  {
    call: 'POST api/user/invite-buddy-by-email',
    body: { user_email: 'friend@mail.example' },
    successWith: { message: 'text' },
  },
  {
    call: 'POST api/user/invite-buddy-by-email',
    body: { user_email: 'friend' },
    wholeAnswer: { fields: { success: false, message: 'text' } },
  },
  {
    call: 'POST api/users/update-password',
    body: { password: 'vokari-local', new_password: 'next', new_password_confirmation: 'next' },
    wholeAnswer: nothing,
  },
  {
    call: 'POST api/verification_demands',
    body: form({
      verif_demand_user_name: 'Awa',
      verif_demand_user_surname: 'Koné',
      verif_demand_user_date_of_birth: '02-03-1994',
      id_card_face_1: file('photos/kite.jpg', 'image/jpg'),
      id_card_face_2: file('photos/kite.jpg', 'image/jpg'),
      wikipedia_page: '',
    }),
  },
  { call: 'POST api/profile/deactivate-account', wholeAnswer: nothing },
  { call: 'POST api/profile/delete-account', wholeAnswer: nothing },
];
