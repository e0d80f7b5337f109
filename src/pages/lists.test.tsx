import { useInfiniteQuery } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import { clearCache, queryClient } from '@/core/cache/queryClient';
import { session } from '@/core/session/session';
import { dev, signInAs, withLocalBackEnd } from '../../tests/localBackEnd';
import { openScreen } from '../../tests/openScreen';
import { useMyPages } from './accounts/myPagesList';
import { answerAdminRequest, requestsQuery } from './admins/requests';
import { postPage, sendRequest } from './api';
import { createPage, emptyForm } from './creation/pageForm';

jest.mock('@/core/api/retry');

withLocalBackEnd();
beforeEach(clearCache);

const wrapper = openScreen();
const until = (check: () => void) => waitFor(check, { timeout: 10_000 });
const formOf = (name: string) => ({ ...emptyForm, user_name: name, user_username: name, user_email: `${name}@a.fr` });
const pause = (ms: number) => act(() => new Promise<void>((resolve) => setTimeout(resolve, ms)));

async function showMyPages() {
  const { result } = await renderHook(useMyPages, { wrapper });
  await until(() => expect(result.current.query.isFetching).toBe(false));
  return () => result.current.pages.map(({ page }) => page.user_username);
}

test('a new page is among my pages once, also when the answer that made it was lost', async () => {
  const names = await showMyPages();
  await act(() => createPage(formOf('one')));
  await until(() => expect(names()).toEqual(['maison', 'one']));

  await act(() => dev('rule', { method: 'POST', path: 'api/pages', times: 1, lose: true }));
  await act(() => createPage(formOf('two')));
  await until(() => expect(names()).toEqual(['maison', 'one', 'two']));
});

test.each(['three', 'maison'])('a page %s that never reached the back end is not called made', async (name) => {
  await showMyPages();
  await dev('rule', { method: 'POST', path: 'api/pages', times: 1, drop: true });
  await act(() => expect(createPage(formOf(name))).rejects.toMatchObject({ kind: 'offline' }));
  await until(() => expect(queryClient.isFetching()).toBe(0));
});

describe('the requests of chloe, one more than a page holds', () => {
  beforeEach(async () => {
    await signInAs('chloe');
    const up_user_id = session.state().user.user_id;
    await signInAs('awa');
    for (let number = 1; number <= 21; number++) {
      const entry = await postPage(formOf(`p${number}`));
      await sendRequest({ up_page_id: entry!.page.user_id, up_user_id, up_role: 'ADMIN' }, session.signal());
    }
    await signInAs('chloe');
  });

  async function showRequests() {
    const { result } = await renderHook(() => ({ ...useInfiniteQuery(requestsQuery) }), { wrapper });
    const ids = () => result.current.data?.pages.flatMap(({ data }) => data.map(({ up_id }) => up_id)) ?? [];
    await until(() => expect(ids()).toHaveLength(20));
    return { result, ids, first: ids()[0]! };
  }

  test('an accepted one leaves, its page joins mine, and a page asked for before is dropped', async () => {
    const names = await showMyPages();
    const { result, ids, first } = await showRequests();
    const late = { success: true, data: { data: [{ up_id: 999, page: { user_id: 1 } }] } };
    const path = 'api/page_moderation/pending_requests';
    await dev('rule', { method: 'GET', path, times: 1, delay: 1000, status: 200, body: late });
    await act(async () => void result.current.fetchNextPage());
    await pause(100);

    await act(() => answerAdminRequest('accept', first));
    await pause(1200);
    await until(() => expect([ids().length, names()]).toEqual([20, ['p1']]));
    expect(ids()).not.toContain(first);
    expect(ids()).not.toContain(999);
  });

  test('a refusal leaves a row of a further page in its place, and with it its open sheet', async () => {
    const { result, ids } = await showRequests();
    await act(() => result.current.fetchNextPage());
    await until(() => expect(ids()).toHaveLength(21));
    const last = ids()[20]!;
    const path = `api/page_moderation/accept_request/${last}`;
    await dev('rule', { method: 'POST', path, times: 1, status: 200, body: { success: false } });
    await act(() => expect(answerAdminRequest('accept', last)).rejects.toMatchObject({ kind: 'refused' }));
    await pause(300);
    expect(ids()).toContain(last);
  });

  test('one whose deletion went unanswered leaves once the back end no longer lists it', async () => {
    const { ids, first } = await showRequests();
    await dev('rule', { method: 'POST', path: `api/page_moderation/revoke_request/${first}`, times: 1, lose: true });
    await act(() => answerAdminRequest('revoke', first));
    await until(() => expect(ids()).not.toContain(first));
    await act(() => expect(answerAdminRequest('revoke', first)).rejects.toMatchObject({ status: 404 }));
  });
});
