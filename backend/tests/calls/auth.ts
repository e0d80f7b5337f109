/*
 * Covers login, signup, email confirmation, password reset and reading the current user, with two
 * refusals among them. Both signup bodies are built from one account object. The confirmation and
 * password calls reuse the email of the first signup, so they stand after it in the list.
 */
import type { SignupCountry } from '@/core/records/auth';
import { fullUser } from '../peopleShapes';
import type { Case } from '../calls.test';
import { type Shape, nothing, record, some } from '../shape';

const email = 'zoe@mail.example';
/**
 * Has no username, since each signup adds its own. The second signup also overrides both email
 * fields after the spread, so the two accounts, zoe and ivo, don't share an address.
 */
const account = {
  user_name: 'Martin',
  user_surname: 'Zoé',
  user_email: email,
  user_email_confirm: email,
  user_password: 'secret',
  user_password_confirm: 'secret',
  user_ville: 'Lyon',
  user_langue: 'fr',
  user_civility: 'F',
};
/**
 * The argument becomes the key under error: 'user_password' gives success false and error with a
 * text in user_password. The confirmation of an unknown email is refused in the same form, under
 * user_email.
 */
const refusedLogin = (field: string): Shape => ({ fields: { success: false, error: { fields: { [field]: 'text' } } } });

/**
 * Takes no state, as the bodies use fixed values. A wrong password expects 401, an unknown email
 * 404.
 */
export default (): Case[] => [
  {
    call: 'POST api/login',
    body: { user_email: 'awa@vokari.example', user_password: 'vokari-local', user_ip: '' },
    wholeAnswer: { fields: { access_token: 'text' } },
  },
  {
    call: 'POST api/login',
    body: { user_email: 'awa@vokari.example', user_password: 'wrong', user_ip: '' },
    status: 401,
    wholeAnswer: refusedLogin('user_password'),
  },
  {
    call: 'POST api/social-login',
    body: { user_email: 'new@mail.example', user_oauth_provider: 'google', user_oauth_id: '77', user_ip: '' },
    wholeAnswer: { fields: { access_token: 'text' } },
  },
  {
    call: 'POST api/create-account',
    body: { ...account, api_key: 'key', user_username: 'zoe', user_pays: '42' },
    wholeAnswer: nothing,
  },
  {
    call: 'POST api/store-user',
    body: { ...account, user_email: 'ivo@mail.example', user_email_confirm: 'ivo@mail.example', user_username: 'ivo' },
    wholeAnswer: nothing,
  },
  { call: 'POST api/email/confirmation', body: { user_email: email } },
  {
    call: 'POST api/email/confirmation',
    body: { user_email: 'nobody@mail.example' },
    status: 404,
    wholeAnswer: refusedLogin('user_email'),
  },
  { call: 'GET api/email/123456' },
  {
    call: 'GET api/get-countries',
    wholeAnswer: {
      fields: {
        countries: some(
          record<SignupCountry>({
            Sort_Order: 'int/digits',
            Commo_Name: 'text',
            French_Name: 'text',
            ITU_T_Telephone_Code: 'text',
          }),
        ),
      },
    },
  },
  { call: 'POST api/user/reset-password', body: { user_email: email } },
  { call: 'GET api/password/1234', successWith: { email: 'text' } },
  { call: 'POST api/password/update', body: { user_email: email, user_code: '1234', user_password: 'next' } },
  { call: 'GET api/get-user', successWith: { user: fullUser } },
];
