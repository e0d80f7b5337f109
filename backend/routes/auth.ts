import type { IncomingHttpHeaders } from 'node:http';
import type { Civility } from '@/core/records/profile';
import { accountByEmail, accountByUsername, findOrAddSocialAccount, signIn } from '../core/accounts';
import { addUser } from '../core/addUser';
import { notFound, refuse } from '../core/answers';
import type { Fields } from '../core/Fields';
import { hashPassword, verifyPassword } from '../core/password';
import { isEmailAddress, mail } from '../core/mailAndPush';
import { routes } from '../core/routes';
import type { State } from '../state';
import { fullUser } from '../views/people';

// The mailed codes are the same for all users.
const ADDRESS_CODE = '123456';
const PASSWORD_CODE = '1234';

export default routes({
  'POST api/login open noSuccessFlag': ({ state, body, headers }) => {
    const user = accountByEmail(state, body.text('user_email')) ?? refuse(unknownAddress(headers), 401);
    if (!verifyPassword(body.asSent('user_password'), user.password)) {
      refuse(
        { error: { user_password: inRequestLanguage(headers, 'Mot de passe incorrect.', 'Wrong password.') } },
        401,
      );
    }
    if (!user.user_email_verified_at) refuse({}, 403);
    return { access_token: signIn(state, user) };
  },

  'POST api/social-login open noSuccessFlag': ({ state, body }) => ({
    access_token: signIn(state, findOrAddSocialAccount(state, body)),
  }),

  'POST api/email/confirmation open': ({ state, body, headers }) => {
    const user = accountByEmail(state, body.text('user_email')) ?? refuse(unknownAddress(headers), 404);
    if (user.user_email_verified_at) {
      const message = inRequestLanguage(
        headers,
        'Cette adresse est déjà confirmée.',
        'This address is already confirmed.',
      );
      refuse({ message });
    }
    state.mailed.address = user.user_email;
    mail(state, user.user_email, 'Code to confirm your address', ADDRESS_CODE);
  },

  'GET api/email/{user_code} open': ({ state, path }) => {
    const user = accountByEmail(state, state.mailed.address);
    if (path.user_code !== ADDRESS_CODE || !user) refuse();
    user.user_email_verified_at ??= state.clock.now();
  },

  'GET api/get-countries open noSuccessFlag': ({ state }) => ({ countries: state.signupCountries }),

  'POST api/create-account open noSuccessFlag': ({ state, body }) => {
    if (!body.text('api_key')) refuse({ message: 'No client key' }, 422);
    createAccount(state, body, body.text('prof_phone'));
  },

  'POST api/store-user open noSuccessFlag': ({ state, body }) =>
    createAccount(state, body, body.text('prof_telephone')),

  'POST api/user/reset-password open': ({ state, body }) => {
    const user = accountByEmail(state, body.text('user_email')) ?? notFound('No such user');
    state.mailed.password = user.user_email;
    mail(state, user.user_email, 'Code for a new password', PASSWORD_CODE);
  },

  'GET api/password/{user_code} open': ({ state, path }) => {
    if (path.user_code !== PASSWORD_CODE || !state.mailed.password) notFound('Wrong code');
    return { email: state.mailed.password };
  },

  'POST api/password/update open': ({ state, body }) => {
    const user = accountByEmail(state, body.text('user_email'));
    const password = body.asSent('user_password');
    const isCodeValid = body.text('user_code') === PASSWORD_CODE && user?.user_email === state.mailed.password;
    if (!user || !isCodeValid || password === '') refuse();
    user.password = hashPassword(password);
    state.mailed.password = null; // a code works only once
  },

  'GET api/get-user': (call) => ({ user: fullUser(call, call.viewer.user_id) }),
});

/** A text in the language of the request, for a user who isn't signed in. */
function inRequestLanguage(headers: IncomingHttpHeaders, french: string, english: string): string {
  return headers['accept-language']?.startsWith('fr') ? french : english;
}

function unknownAddress(headers: IncomingHttpHeaders) {
  return {
    error: { user_email: inRequestLanguage(headers, 'Cette adresse est inconnue.', 'This address is unknown.') },
  };
}

function createAccount(state: State, body: Fields, phone: string | null): void {
  const email = body.text('user_email')?.trim().toLowerCase() ?? '';
  const username = body.text('user_username')?.trim() ?? '';
  const password = body.asSent('user_password');
  const confirmed =
    email === body.text('user_email_confirm')?.trim().toLowerCase() &&
    password === body.asSent('user_password_confirm');
  if (!isEmailAddress(email) || username === '' || password === '' || !confirmed)
    refuse({ message: 'Incomplete' }, 422);
  if (email.endsWith('@refused.example')) refuse({ message: 'This address is not allowed' }, 423);
  if (accountByEmail(state, email)) refuse({ message: 'This address is in use' }, 400);
  if (accountByUsername(state, username)) refuse({ message: 'The nickname is already taken' }, 422);
  const civility = body.text('user_civility');
  const language = body.text('user_langue') === 'en' ? 'en' : 'fr';
  addUser(state, {
    user_username: username,
    user_email: email,
    user_surname: body.text('user_surname') ?? '',
    user_name: body.text('user_name') ?? '',
    user_civility: ['M', 'F', 'A'].includes(civility ?? '') ? (civility as Civility) : '',
    user_ville: body.text('user_ville') ?? '',
    user_pays: body.int('user_pays'),
    user_langue: language,
    user_lang_session: language,
    password: hashPassword(password),
    profile: {
      prof_phone: phone,
      prof_email: body.text('prof_email'),
      prof_country: body.int('prof_country') ?? body.int('user_pays'),
    },
  });
}
