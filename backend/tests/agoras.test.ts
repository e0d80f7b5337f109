import assert from 'node:assert/strict';
import { test } from 'node:test';
import { addOpinion } from '../core/addOpinion';
import { testBackend } from '../testBackend';

test('admits members by request and invitation, hides a private agora, and lets only administrators decide', async (t) => {
  const backend = await testBackend(t);
  const [chloe, dan, eve] = [await backend.as('chloe'), await backend.as('dan'), await backend.as('eve')];
  const state = backend.state();
  const make = async (ago_private: boolean): Promise<number> => {
    const { body } = await chloe.post('api/agoras', { ago_title: 'Club', ago_presentation: 'Tous', ago_private });
    return body.agora.ago_id;
  };
  const [open, closed] = [await make(false), await make(true)];
  const { sond_id } = addOpinion(state, { sond_user: chloe.id, sond_diffusion: 1, sond_group: closed });
  const feed = async () => (await dan.get(`api/agoras/v2/opinions/${closed}?page=1`)).body.opinions.data.length;
  const status = async () => (await dan.get(`api/agoras/${closed}`)).body.membership_status?.agm_status;
  const decide = async (path: string, facts: object) =>
    (await chloe.post(`api/agoras/${path}`, { agm_agora: closed, agm_user: dan.id, ...facts })).body.success;

  assert.equal((await dan.post('api/agoras/join', { agm_agora: open })).body.info.agm_status, 1);
  const asked = (await dan.post('api/agoras/join', { agm_agora: closed })).body;
  assert.deepEqual([asked.info.agm_status, asked.moderator], [0, chloe.id]);
  assert.equal(state.notifications.all().at(-1)?.notif_event, 'agoraRequest');
  assert.deepEqual([await status(), await feed()], [0, 0]);
  assert.equal(await decide('invite', {}), false, 'a request is waiting');

  await dan.post('api/agoras/members/delete-join', { agm_agora: closed });
  assert.equal(await decide('moderate-request', { agm_status: 1 }), false, 'the request is gone');
  await dan.post('api/agoras/join', { agm_agora: closed });
  assert.equal(await decide('moderate-request', { agm_status: 1 }), true);
  assert.deepEqual([await status(), await feed()], [1, 1]);

  assert.equal((await dan.delete(`api/agoras/${closed}`)).body.success, false);
  assert.equal((await chloe.post('api/agoras/members/leave-agora', { agm_agora: closed })).body.success, false);
  assert.equal(await decide(`${closed}/give_privilege`, { agm_role: 2 }), true);
  assert.equal((await chloe.post('api/agoras/members/leave-agora', { agm_agora: closed })).body.success, true);

  await dan.post('api/agoras/invite', { agm_agora: closed, agm_user: eve.id });
  assert.equal(
    (await eve.get('api/agoras')).body.invitations.some(
      (invitation: { ago_id: number }) => invitation.ago_id === closed,
    ),
    true,
  );
  assert.equal((await eve.post('api/agoras/join', { agm_agora: closed })).body.info.agm_status, 1);

  assert.equal((await dan.delete(`api/agoras/${closed}`)).body.success, true);
  assert.equal((await dan.get(`api/agoras/${closed}`)).body.success, false);
  assert.equal(state.opinions.get(sond_id), undefined);
});
