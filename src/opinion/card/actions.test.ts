import { waitFor } from '@testing-library/react-native';
import { loadPage } from '@/core/api/pages';
import { opinionKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import type { OpinionRecord } from '@/core/records/opinions';
import { session } from '@/core/session/session';
import { shareOpinion } from '@/publishing/publishOpinion';
import { dev, withLocalBackEnd } from '../../../tests/localBackEnd';
import { deleteOpinion, hideOpinion, setPinned, showOpinionAgain } from './actions';

jest.mock('@/core/api/retry');
withLocalBackEnd();

async function anOpinion(isOwn: boolean) {
  const me = session.state().user.user_id;
  const path = isOwn ? `api/profile/user-profile-opinions/${me}` : 'api/opinions/v2/welcome';
  const { data } = await loadPage<OpinionRecord>(path, 'opinions', 1);
  return data.find((one) => (one.sond_user === me) === isOwn && !one.sond_pinned)!;
}

it('takes a deleted re-share off the count of its source', async () => {
  const source = await anOpinion(false);
  const { sond_id, shares_count } = source;
  const queryKey = opinionKeys.detail(sond_id);
  queryClient.setQueryData(queryKey, source);
  await shareOpinion({
    opinion: source,
    sond_caption: 'À lire',
    sond_diffusion: 0,
    sond_group: 0,
    attachments: [],
  } as never);
  expect(queryClient.getQueryData(queryKey)).toMatchObject({ shares_count: shares_count + 1, shares: [{}] });
  await deleteOpinion(await anOpinion(true));
  await waitFor(() => expect(queryClient.getQueryData(queryKey)).toMatchObject({ shares_count, shares: [] }));
});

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
