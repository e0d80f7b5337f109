import { loadPage } from '@/core/api/pages';
import type { OpinionRecord } from '@/core/records/opinions';
import { session } from '@/core/session/session';
import { dev, withLocalBackEnd } from '../../../tests/localBackEnd';
import { deleteOpinion, hideOpinion, setPinned, showOpinionAgain } from './actions';

jest.mock('@/core/api/retry', () => jest.requireActual('../../../tests/atOnce'));
withLocalBackEnd();

async function anOpinion(isOwn: boolean) {
  const me = session.state().user.user_id;
  const path = isOwn ? `api/profile/user-profile-opinions/${me}` : 'api/opinions/v2/welcome';
  const { data } = await loadPage<OpinionRecord>(path, 'opinions', 1);
  return data.find((one) => (one.sond_user === me) === isOwn && !one.sond_pinned)!;
}

it.each([
  ['hide', false, 'POST', 'mute', hideOpinion],
  ['show again', false, 'POST', 'unMute', showOpinionAgain],
  ['pin', true, 'POST', 'pinn', (opinion: OpinionRecord) => setPinned(opinion, true)],
  ['delete', true, 'DELETE', '', deleteOpinion],
] as const)('%s: a lost answer is no failure, a lost request is one', async (_, isOwn, method, action, change) => {
  const opinion = await anOpinion(isOwn);
  if (change === showOpinionAgain) await hideOpinion(opinion);
  const rule = { method, path: ['api/opinions', opinion.sond_id, action].filter(Boolean).join('/') };
  await dev('rule', { ...rule, drop: true });
  await expect(change(opinion)).rejects.toThrow();
  await dev('rule', { ...rule, lose: true });
  await change(opinion);
});
