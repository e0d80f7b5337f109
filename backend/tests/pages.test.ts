import assert from 'node:assert/strict';
import { test } from 'node:test';
import { type Caller, caller, testBackend } from '../testBackend';

/** Creates a page, and signs in as the page itself. */
async function createPage(creator: Caller, url: string): Promise<Caller> {
  const body = { user_name: 'Le Fournil', user_username: 'fournil', user_email: 'fournil@vokari.example' };
  const { user_id, access_token } = (await creator.post('api/pages', body)).body.data;
  return { ...caller(url, access_token), id: user_id };
}

test('a page has its own token, edits its profile and follows others as itself', async (t) => {
  const backend = await testBackend(t);
  const dan = await backend.as('dan');
  const page = await createPage(await backend.as('chloe'), backend.url);

  const { user } = (await page.get('api/get-user')).body;
  assert.deepEqual([user.user_id, user.user_type, user.user_surname], [page.id, 'PAGE', '']);

  const france = backend.state().countries.find((country) => country.ip_country_name === 'France')!.ip_country_id;
  // The app's form sends the name of a page in the field of the given name.
  await page.put(`api/profiles/${page.id}`, { user_surname: 'Le Grand Fournil', user_name: '', user_pays: france });
  const { user_name, user_pays } = (await page.get('api/user/edit-profile')).body.data;
  assert.deepEqual([user_name, user_pays], ['Le Grand Fournil', france]);

  await page.post('api/profile/fan-treatment', { user_id: dan.id });
  const fans = (await dan.get(`api/user/audience/fans/${dan.id}?page=1`)).body.fans.data;
  assert.equal(fans[0].user_id, page.id);
});

test('only the team of a page can invite users, who join it once they accept', async (t) => {
  const backend = await testBackend(t);
  const [chloe, dan, eve] = [await backend.as('chloe'), await backend.as('dan'), await backend.as('eve')];
  const page = await createPage(chloe, backend.url);
  const pagesOfDan = async () => (await dan.get('api/my_pages?page=1')).body.data.data;

  const invitation = { up_page_id: page.id, up_user_id: dan.id, up_role: 'ADMIN' };
  assert.equal((await eve.post('api/page_moderation/send_request', invitation)).status, 403);
  assert.equal((await chloe.post('api/page_moderation/send_request', invitation)).body.success, true);
  assert.deepEqual(await pagesOfDan(), []);

  const [{ up_id }] = (await dan.get('api/page_moderation/pending_requests?page=1')).body.data.data;
  assert.equal((await eve.post(`api/page_moderation/accept_request/${up_id}`, {})).status, 404);
  await dan.post(`api/page_moderation/accept_request/${up_id}`, {});
  assert.equal((await pagesOfDan())[0].user_id, page.id);
});

test('another account can be added only with its password', async (t) => {
  const backend = await testBackend(t);
  const awa = await backend.as('awa');
  const cases = [
    { status: 200, username: 'ben', user_password: 'vokari-local' },
    { status: 401, username: 'ben', user_password: 'wrong' },
    { status: 401, username: 'nobody', user_password: 'vokari-local' }, // doesn't exist
    { status: 401, username: 'hal', user_password: 'vokari-local' }, // is suspended
    { status: 404, username: 'awa', user_password: 'vokari-local' }, // is signed in already
  ];
  for (const { status, username, user_password } of cases) {
    const account = { user_email: `${username}@vokari.example`, user_password };
    const reply = await awa.post('api/multi_account/sync_with_email_password', account);
    assert.equal(reply.status, status, username);
  }
  assert.equal((await awa.get('api/get-user')).body.user.user_id, awa.id);
});
