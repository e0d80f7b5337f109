/*
 * Checks signing in and the life of an account through the API, with a caller that has no valid
 * token and then with the token that a sign-in returns. The second test is one long sequence in
 * which each step needs the account as the previous one left it. The mailed codes are fixed, so no
 * mail has to be read.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { DAY } from '../core/Clock';
import { caller, testBackend } from '../testBackend';

/** The app may send this token while nobody is signed in. */
const NO_TOKEN = 'null';
/** The codes that the back end "mails". */
const [ADDRESS_CODE, PASSWORD_CODE] = ['123456', '1234'];

test('signs in, or returns the reason for a refusal', async (t) => {
  const backend = await testBackend(t);
  const visitor = caller(backend.url, NO_TOKEN);
  const signIn = (name: string, user_password = 'vokari-local') => {
    const user_email = `${name}@vokari.example `; // a phone's keyboard may add the space
    return visitor.post('api/login', { user_email, user_password, user_ip: '' });
  };

  const { body } = await signIn('awa');
  const awa = caller(backend.url, body.access_token);
  const { user } = (await awa.get('api/get-user')).body;
  assert.deepEqual([user.user_id, user.user_wallet_balance], [1, 20000]);
  assert.ok(user.profile.prof_picture.startsWith(`${backend.url}/media/`));

  // Reduces an answer to its status and the names of the fields at fault. An answer without
  // `error` gives an empty list, which is how a suspended account differs from a wrong password
  // although both have status 401.
  const refusal = async (name: string, password?: string) => {
    const { status, body } = await signIn(name, password);
    return { status, wrongFields: Object.keys(body.error ?? {}) };
  };
  assert.deepEqual(await refusal('nobody'), { status: 401, wrongFields: ['user_email'] });
  assert.deepEqual(await refusal('awa', 'wrong'), { status: 401, wrongFields: ['user_password'] });
  assert.deepEqual(await refusal('hal'), { status: 401, wrongFields: [] }); // suspended
  assert.deepEqual(await refusal('leo'), { status: 403, wrongFields: [] }); // the address isn't confirmed
});

test('a user signs up, confirms the address, resets the password, deletes the account and reactivates it', async (t) => {
  const backend = await testBackend(t);
  const visitor = caller(backend.url, NO_TOKEN);
  const user_email = 'zoe@mail.example';
  const firstPassword = 'null'; // a valid password, although this text means "unset" in other fields
  // `more` comes last and so overrides the defaults. A test of another address has to replace
  // `user_email_confirm` too, or the two would differ.
  const account = (more: object) => ({
    api_key: 'key',
    user_username: 'zoe',
    user_email,
    user_email_confirm: user_email,
    user_password: firstPassword,
    user_password_confirm: firstPassword,
    user_pays: '42',
    ...more,
  });
  const create = async (more: object) => (await visitor.post('api/create-account', account(more))).status;
  const forbidden = 'a@refused.example';
  assert.equal(await create({}), 200);
  assert.equal(await create({ user_username: 'zoe2' }), 400); // the address is taken
  assert.equal(await create({ user_email: forbidden, user_email_confirm: forbidden }), 423);

  const signIn = (user_password: string) => visitor.post('api/login', { user_email, user_password });
  assert.equal((await signIn(firstPassword)).status, 403); // the address isn't confirmed
  await visitor.post('api/email/confirmation', { user_email });
  // A wrong code comes first, to show that it doesn't confirm the address or spoil the right code.
  assert.equal((await visitor.get('api/email/000000')).body.success, false);
  assert.equal((await visitor.get(`api/email/${ADDRESS_CODE}`)).body.success, true);

  await visitor.post('api/user/reset-password', { user_email });
  assert.equal((await visitor.get('api/password/9999')).status, 404);
  assert.equal((await visitor.get(`api/password/${PASSWORD_CODE}`)).body.email, user_email);
  const setPassword = async (email: string) => {
    const change = { user_email: email, user_code: PASSWORD_CODE, user_password: 'next' };
    return (await visitor.post('api/password/update', change)).body.success;
  };
  // The code itself is right, as it is the same for all users. The refusal comes from the address,
  // which isn't the one that asked for the reset.
  assert.equal(await setPassword('awa@vokari.example'), false); // the code of another user
  assert.equal(await setPassword(user_email), true);

  const zoe = caller(backend.url, (await signIn('next')).body.access_token);
  await zoe.post('api/profile/delete-account');
  // Deleting the account ends its token at once.
  assert.equal((await zoe.get('api/get-user')).status, 401);
  // One day short of the limit, so that signing in still works.
  await zoe.post('dev/clock', { ms: 29 * DAY }); // an account can be reactivated for 30 days
  assert.equal((await signIn('next')).status, 200);
});
