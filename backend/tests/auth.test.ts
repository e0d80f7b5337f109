import assert from 'node:assert/strict';
import { test } from 'node:test';
import { DAY } from '../core/Clock';
import { caller, testBackend } from '../testBackend';

test('signs in, or returns the reason for a refusal', async (t) => {
  const backend = await testBackend(t);
  const visitor = caller(backend.url, 'null');
  const signIn = (name: string, user_password = 'vokari-local') =>
    visitor.post('api/login', { user_email: `${name}@vokari.example `, user_password, user_ip: '' });

  const { body } = await signIn('awa');
  const awa = caller(backend.url, body.access_token);
  const { user } = (await awa.get('api/get-user')).body;
  assert.deepEqual([user.user_id, user.user_wallet_balance], [1, 20000]);
  assert.ok(user.profile.prof_picture.startsWith(`${backend.url}/media/`));

  const refusals = [
    [await signIn('nobody'), 401, ['user_email']],
    [await signIn('awa', 'wrong'), 401, ['user_password']],
    [await signIn('hal'), 401, []],
    [await signIn('leo'), 403, []],
  ] as const;
  for (const [reply, status, fields] of refusals) {
    assert.deepEqual([reply.status, Object.keys(reply.body.error ?? {})], [status, fields]);
  }
});

test('a user signs up, confirms the address, resets the password, deletes the account and reactivates it', async (t) => {
  const backend = await testBackend(t);
  const visitor = caller(backend.url, 'null');
  const user_email = 'zoe@mail.example';
  const account = (more: object) => ({
    api_key: 'key',
    user_username: 'zoe',
    user_email,
    user_email_confirm: user_email,
    user_password: 'null',
    user_password_confirm: 'null',
    user_pays: '42',
    ...more,
  });
  const create = async (more: object) => (await visitor.post('api/create-account', account(more))).status;
  const refused = 'a@refused.example';
  assert.equal(await create({}), 200);
  assert.equal(await create({ user_username: 'zoe2' }), 400);
  assert.equal(await create({ user_email: refused, user_email_confirm: refused }), 423);

  const signIn = (user_password: string) => visitor.post('api/login', { user_email, user_password });
  assert.equal((await signIn('null')).status, 403);
  await visitor.post('api/email/confirmation', { user_email });
  assert.equal((await visitor.get('api/email/000000')).body.success, false);
  assert.equal((await visitor.get('api/email/123456')).body.success, true);

  await visitor.post('api/user/reset-password', { user_email });
  assert.equal((await visitor.get('api/password/9999')).status, 404);
  assert.equal((await visitor.get('api/password/1234')).body.email, user_email);
  const change = { user_email: 'awa@vokari.example', user_code: '1234', user_password: 'next' };
  assert.equal((await visitor.post('api/password/update', change)).body.success, false); // the code of another user
  assert.equal((await visitor.post('api/password/update', { ...change, user_email })).body.success, true);

  const zoe = caller(backend.url, (await signIn('next')).body.access_token);
  await zoe.post('api/profile/delete-account');
  assert.equal((await zoe.get('api/get-user')).status, 401);
  await zoe.post('dev/clock', { ms: 29 * DAY });
  assert.equal((await signIn('next')).status, 200);
});
