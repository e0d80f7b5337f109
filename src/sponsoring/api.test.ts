import { dev, withLocalBackEnd } from '../../tests/localBackEnd';
import { chartOpinionAll, fetchAudienceStatsByGender, fetchSoponsoringReport } from './api';

withLocalBackEnd();

const answer = (path: string, body: object) => dev('rule', { method: 'GET', path, status: 200, body });

test('the remaining views and coins are whole numbers, and never negative', async () => {
  const summary = { sponsoring_total_views: 1003, sponsoring_remaining_views: -3, sponsoring_remaining_coins: '12.5' };
  await answer('api/sponsoring/7', summary);
  expect(await fetchSoponsoringReport(7)).toEqual({ sponsoredViews: 1003, remainingViews: 0, remainingCoins: 13 });
});

test('a poll without votes has no report', async () => {
  await answer('api/stats/opinions/7', [{ opt_libelle: 'Oui', votes: 0, pourcentage: 0, total_votes: 0 }]);
  expect(await chartOpinionAll(7)).toEqual([]);
});

test.each<[string, object, () => Promise<unknown>]>([
  ['api/sponsoring/7', { sponsoring_total_views: null }, () => fetchSoponsoringReport(7)],
  ['api/stats/opinions/7', [{ opt_libelle: 'Oui', votes: 3 }, { opt_libelle: 'Non' }], () => chartOpinionAll(7)],
  ['api/stats/audience/byGender', {}, () => fetchAudienceStatsByGender('all', 'DAY')],
])('a number missing in the answer to %s fails the load, and does not count as 0', async (path, body, load) => {
  await answer(path, body);
  await expect(load()).rejects.toMatchObject({ kind: 'incomplete' });
});
