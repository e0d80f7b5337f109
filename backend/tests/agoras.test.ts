/*
 * Follows two agoras, one public and one private, through the API, from the first request to join
 * up to the deletion. The steps build on each other: each one relies on the membership and roles
 * that the earlier ones left behind, so they can't be reordered.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { addOpinion } from '../core/addOpinion';
import { testBackend } from '../testBackend';

test('admits members by request and invitation, hides a private agora, and lets only administrators decide', async (t) => {
  const backend = await testBackend(t);
  const [chloe, dan, eve] = [await backend.as('chloe'), await backend.as('dan'), await backend.as('eve')];
  const state = backend.state();
  const createAgora = async (ago_private: boolean): Promise<number> => {
    const { body } = await chloe.post('api/agoras', { ago_title: 'Club', ago_presentation: 'Tous', ago_private });
    return body.agora.ago_id;
  };
  const [publicAgora, privateAgora] = [await createAgora(false), await createAgora(true)];
  // The one opinion in the private agora. `visibleOpinions` therefore gives 0 while dan is kept
  // out and 1 once he is admitted.
  const { sond_id } = addOpinion(state, { sond_user: chloe.id, sond_diffusion: 1, sond_group: privateAgora });
  const visibleOpinions = async () =>
    (await dan.get(`api/agoras/v2/opinions/${privateAgora}?page=1`)).body.opinions.data.length;
  /** 0 if dan's request is pending, 1 if he is a member. */
  const status = async () => (await dan.get(`api/agoras/${privateAgora}`)).body.membership_status?.agm_status;
  // Chloe's decision, with the fields that all these paths share. `fields` adds what a path needs
  // besides, such as `agm_status` or `agm_role`.
  const decideAboutDan = async (path: string, fields: object) =>
    (await chloe.post(`api/agoras/${path}`, { agm_agora: privateAgora, agm_user: dan.id, ...fields })).body.success;

  assert.equal((await dan.post('api/agoras/join', { agm_agora: publicAgora })).body.info.agm_status, 1);
  const asked = (await dan.post('api/agoras/join', { agm_agora: privateAgora })).body;
  assert.deepEqual([asked.info.agm_status, asked.moderator], [0, chloe.id]);
  // Looks at the newest row, so it has to come before any call that could add another
  // notification.
  assert.equal(state.notifications.all().at(-1)?.notif_event, 'agoraRequest');
  assert.deepEqual([await status(), await visibleOpinions()], [0, 0]);
  assert.equal(await decideAboutDan('invite', {}), false, 'a request is waiting');

  // Withdrawing removes the request, so the approval fails until dan has asked again.
  await dan.post('api/agoras/members/delete-join', { agm_agora: privateAgora });
  assert.equal(await decideAboutDan('moderate-request', { agm_status: 1 }), false, 'the request is gone');
  await dan.post('api/agoras/join', { agm_agora: privateAgora });
  assert.equal(await decideAboutDan('moderate-request', { agm_status: 1 }), true);
  assert.deepEqual([await status(), await visibleOpinions()], [1, 1]);

  // A plain member can't delete the agora, and chloe can't leave it as its sole administrator.
  // Once dan has role 2, she can go.
  assert.equal((await dan.delete(`api/agoras/${privateAgora}`)).body.success, false);
  assert.equal((await chloe.post('api/agoras/members/leave-agora', { agm_agora: privateAgora })).body.success, false);
  assert.equal(await decideAboutDan(`${privateAgora}/give_privilege`, { agm_role: 2 }), true);
  assert.equal((await chloe.post('api/agoras/members/leave-agora', { agm_agora: privateAgora })).body.success, true);

  await dan.post('api/agoras/invite', { agm_agora: privateAgora, agm_user: eve.id });
  assert.equal(
    (await eve.get('api/agoras')).body.invitations.some(
      (invitation: { ago_id: number }) => invitation.ago_id === privateAgora,
    ),
    true,
  );
  // The invitation counts as the approval: eve gets status 1 at once, where dan got 0 for the same
  // call.
  assert.equal((await eve.post('api/agoras/join', { agm_agora: privateAgora })).body.info.agm_status, 1);

  assert.equal((await dan.delete(`api/agoras/${privateAgora}`)).body.success, true);
  assert.equal((await dan.get(`api/agoras/${privateAgora}`)).body.success, false);
  // Deleting the agora also removes the opinions in it.
  assert.equal(state.opinions.get(sond_id), undefined);
});
