import assert from 'node:assert/strict';
import { request as httpRequest } from 'node:http';
import { test } from 'node:test';
import { Fields } from '../core/Fields';
import { caller, testBackend } from '../testBackend';

test('answers every invalid request as JSON, and keeps running', async (t) => {
  const backend = await testBackend(t);
  const awa = await backend.as('awa');
  const stranger = caller(backend.url, 'null');
  /** Sends a body as it is, with any type and length. Resolves with the status if the answer is JSON. */
  const sendRaw = (method: string, path: string, type: string, body?: string, length?: number) =>
    new Promise<number>((resolve, reject) => {
      const headers = {
        authorization: `Bearer ${awa.token}`,
        'content-type': type,
        'content-length': length ?? Buffer.byteLength(body ?? ''),
      };
      const sent = httpRequest(`${backend.url}/${path}`, { method, headers }, (response) => {
        const parts: Buffer[] = [];
        response.on('data', (part) => parts.push(part));
        response.on('end', () => {
          JSON.parse(Buffer.concat(parts).toString());
          resolve(response.statusCode ?? 0);
        });
      });
      sent.on('error', reject);
      sent.end(body);
    });

  assert.equal((await stranger.get('api/get-user')).status, 401);
  assert.equal((await stranger.get('api/get-countries')).status, 200);
  assert.equal((await awa.get('api/nowhere')).status, 404);
  assert.equal((await awa.get('api/user/get-user-settings/me')).status, 404);
  assert.equal((await awa.post('api/user/update-last-seen')).status, 200); // the JSON text null
  const cases: [status: number, method: string, path: string, type: string, body?: string, length?: number][] = [
    [200, 'GET', 'api/get-user?paginate&page=1', 'multipart/form-data'],
    [200, 'POST', 'api/user/update-last-seen?_method=PUT', 'application/json', ''],
    [404, 'DELETE', 'api/nowhere', 'application/json', '{"user_id":2}'],
    [400, 'POST', 'api/user/set-user-settings', 'application/json', '{"user_langue":'],
    [422, 'POST', 'api/user/set-user-settings', 'application/json', '[[{"a":1}]]'],
    [400, 'POST', 'api/verification_demands', 'multipart/form-data', 'no boundary'],
    [400, 'GET', 'api/email/%E0%A4%A', 'text/plain'],
    [413, 'POST', 'api/verification_demands', 'multipart/form-data; boundary=x', '', 101 * 1024 * 1024],
  ];
  for (const [status, ...call] of cases) assert.equal(await sendRaw(...call), status, call.join(' '));
  assert.equal((await awa.get('api/get-user')).status, 200);
});

test('reads a form with numbered fields and unset values', async (t) => {
  const fields = Fields.of({
    opt_libelle1: 'Oui',
    opt_libelle3: 'null',
    opt_type3: 'image',
    'countries[]': ['4', 'undefined'],
  });
  assert.deepEqual(
    fields
      .numbered('opt_', { separator: '' })
      .map(({ place, fields: option }) => [place, option.text('opt_libelle'), option.text('opt_type')]),
    [
      [1, 'Oui', null],
      [3, null, 'image'],
    ],
  );
  assert.deepEqual(fields.ints('countries'), [4]);

  const backend = await testBackend(t);
  const awa = await backend.as('awa');
  const demand = () => {
    const form = new FormData();
    form.append('verif_demand_user_name', 'Awa');
    form.append('wikipedia_page', 'undefined');
    const pixel = Buffer.from('GIF89a\x02\x00\x03\x00', 'latin1');
    for (const face of [1, 2]) form.append(`id_card_face_${face}`, new Blob([pixel], { type: 'image/*' }), 'FACE.JPG');
    return form;
  };
  assert.equal((await awa.post('api/verification_demands', demand())).body.success, true);
  assert.equal((await awa.post('api/verification_demands', demand())).body.success, false);
  const stored = backend.state().verifications.all()[0];
  assert.equal(stored?.links.wikipedia_page, '');
  const name = stored?.cards[0]?.split('/').pop() ?? '';
  assert.match(name, /\.gif$/); // detected from the content, not from the name
  const part = await fetch(`${backend.url}/media/${name}`, { headers: { range: 'bytes=3-5' } });
  assert.deepEqual([part.status, part.headers.get('content-range'), await part.text()], [206, 'bytes 3-5/10', '89a']);
});

test('a call is handled although its answer is lost', async (t) => {
  const backend = await testBackend(t);
  const awa = await backend.as('awa');
  await awa.post('dev/rule', { method: 'POST', path: 'dev/reset', lose: true });
  await assert.rejects(awa.post('dev/reset'), TypeError);
  assert.equal((await awa.get('api/get-user')).status, 401);
});

test('test calls delay, refuse and drop requests, and advance the time', async (t) => {
  const backend = await testBackend(t);
  const awa = await backend.as('awa');
  const path = 'api/user/get-user-settings/{user_id}';
  await awa.post('dev/rule', { method: 'GET', path, times: 1, status: 500, body: '<h1>Oops</h1>' });
  await awa.post('dev/rule', { method: 'GET', path, times: 1, drop: true });
  await assert.rejects(awa.get('api/user/get-user-settings/1'), SyntaxError); // no JSON
  await assert.rejects(awa.get('api/user/get-user-settings/1'), TypeError); // no answer
  assert.equal((await awa.get('api/user/get-user-settings/1')).status, 200);

  const { clock } = backend.state();
  const ran: number[] = [];
  clock.after(3000, () => ran.push(3));
  clock.after(1000, () => ran.push(1));
  await awa.post('dev/clock', { ms: 3000 });
  assert.deepEqual(ran, [1, 3]);

  await awa.post('dev/reset');
  assert.equal((await awa.get('api/get-user')).status, 401);
});
