import assert from 'node:assert/strict';
import { test } from 'node:test';
import { caller, testBackend } from '../testBackend';

test('a page has its own token and acts as itself, and users join its team only if they accept', async (t) => {
  const backend = await testBackend(t);
  const [chloe, dan, eve] = [await backend.as('chloe'), await backend.as('dan'), await backend.as('eve')];
  const body = { user_name: 'Le Fournil', user_username: 'fournil', user_email: 'fournil@vokari.example' };
  const { data } = (await chloe.post('api/pages', body)).body;
  const page = caller(backend.url, data.access_token);

  const { user } = (await page.get('api/get-user')).body;
  assert.deepEqual([user.user_id, user.user_type, user.user_surname], [data.user_id, 'PAGE', '']);
  const france = backend.state().countries.find((country) => country.ip_country_name === 'France');
  const edit = { user_surname: 'Le Grand Fournil', user_name: '', user_pays: france?.ip_country_id };
  await page.put(`api/profiles/${data.user_id}`, edit);
  const { user_name, user_pays } = (await page.get('api/user/edit-profile')).body.data;
  assert.deepEqual([user_name, user_pays], ['Le Grand Fournil', france?.ip_country_id]);
  await page.post('api/profile/fan-treatment', { user_id: dan.id });
  const fans = (await dan.get(`api/user/audience/fans/${dan.id}?page=1`)).body.fans.data;
  assert.equal(fans[0].user_id, data.user_id);

  const request = { up_page_id: data.user_id, up_user_id: dan.id, up_role: 'ADMIN' };
  assert.equal((await eve.post('api/page_moderation/send_request', request)).status, 403);
  assert.equal((await chloe.post('api/page_moderation/send_request', request)).body.success, true);
  assert.equal((await dan.get('api/my_pages?page=1')).body.data.data.length, 0);
  const [{ up_id }] = (await dan.get('api/page_moderation/pending_requests?page=1')).body.data.data;
  assert.equal((await eve.post(`api/page_moderation/accept_request/${up_id}`, {})).status, 404);
  await dan.post(`api/page_moderation/accept_request/${up_id}`, {});
  assert.equal((await dan.get('api/my_pages?page=1')).body.data.data[0].user_id, data.user_id);
});

test('another account can be added only with its password', async (t) => {
  const backend = await testBackend(t);
  const awa = await backend.as('awa');
  const cases = [
    ['ben', 'vokari-local', 200],
    ['ben', 'wrong', 401],
    ['nobody', 'vokari-local', 401],
    ['awa', 'vokari-local', 404],
    ['hal', 'vokari-local', 401],
  ] as const;
  for (const [name, user_password, status] of cases) {
    const account = { user_email: `${name}@vokari.example`, user_password };
    assert.equal((await awa.post('api/multi_account/sync_with_email_password', account)).status, status, name);
  }
  assert.equal((await awa.get('api/get-user')).body.user.user_id, awa.id);
});
