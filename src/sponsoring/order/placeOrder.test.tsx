/*
 * Places orders at a local back end, with rules that make chosen requests fail, and compares the
 * alerts, the cached opinion and the stored balance with what the user should see. Amounts are
 * relative to the balance loaded before each test, so they don't depend on a fixed account. The
 * last tests cover the time in which an order is still open: its status on the screen, and a
 * sign-out.
 */
import { act, renderHook, waitFor } from '@testing-library/react-native';
import { call } from '@/core/api/call';
import { opinionQuery } from '@/core/cache/opinionQuery';
import { queryClient } from '@/core/cache/queryClient';
import { getUserBalance } from '@/core/coins/balance';
import { session } from '@/core/session/session';
import { storage } from '@/core/storage/storage';
import { text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { alertMessages } from '../../../tests/alertMessages';
import { dev, withLocalBackEnd } from '../../../tests/localBackEnd';
import { openScreen } from '../../../tests/openScreen';
import { defaultOrder, sponsoringRequest } from './order';
import { ALREADY_SPONSORED, sponsoring, useSponsoringStatus } from './placeOrder';

jest.mock('@/platform/dialogs');
jest.mock('@/core/api/retry');
withLocalBackEnd();

const POLL = 1161; // of the signed-in user, and not sponsored
const order = { ...defaultOrder, views: 3000 };
/**
 * Three lots of 40 coins.
 */
const PRICE = 120;
/**
 * The rule applies to one request, so a later attempt can get the normal answer.
 */
const failOrder = (fault: object) => dev('rule', { method: 'POST', path: 'api/sponsoring', times: 1, ...fault });
const isShownAsSponsored = () => !!queryClient.getQueryData(opinionQuery(POLL).queryKey)?.sond_sponsored;

let balanceBefore: number;
// The opinion has to be in the cache, because `isShownAsSponsored` reads it there and returns
// false if it is missing.
beforeEach(async () => {
  jest.mocked(showAlert).mockClear();
  balanceBefore = await getUserBalance();
  await queryClient.fetchQuery(opinionQuery(POLL));
});

test.each([
  ['gets an answer', {}],
  ['loses its answer', { lose: true }],
])('an order that %s is paid once, although the user confirms twice', async (_, fault) => {
  await failOrder(fault);
  // The stored value is now 500 too high, so the right balance in the message must come from the
  // server.
  storage.userBalance.set(balanceBefore + 500); // spent on another phone
  // The first call sets the shared flag before its first await. The second one finds it set and
  // resolves with false without sending anything.
  expect(await Promise.all([sponsoring(POLL, order), sponsoring(POLL, order)])).toEqual([true, false]);
  const message = new RegExp(`\\(${PRICE} coins\\)\\.\n.*: ${balanceBefore - PRICE}\\.`);
  expect(alertMessages()).toEqual([expect.stringMatching(message)]);
  expect(isShownAsSponsored()).toBe(true);
  await waitFor(() => expect(storage.userBalance.get()).toBe(balanceBefore - PRICE));
});

// Only the refused orders lead to a check whether the opinion is sponsored. It isn't here, so the
// balance is given as the reason.
test.each([
  ...[400, 402, 403, 422].map((status) => [{ status, body: {} }, 'profil:insufficientBalance'] as const),
  [{ status: 200, body: { success: false } }, 'profil:insufficientBalance'],
  [{ status: 500, body: {} }, 'opinion:anErrorHasOccurredTryAgain'],
  [{ drop: true }, 'login:messageNoInternetConnection'],
] as const)('the answer %j shows the message %s', async (fault, key) => {
  await failOrder(fault);
  expect(await sponsoring(POLL, order)).toBe(false);
  expect(alertMessages()).toEqual([text(key)]);
  expect(isShownAsSponsored()).toBe(false);
});

test('an order that another phone has placed already is not shown as a success', async () => {
  // This bypasses `sponsoring`, so the cached opinion still counts as not sponsored when the
  // second order is refused.
  await call('api/sponsoring', { method: 'POST', body: sponsoringRequest(POLL, defaultOrder) }); // costs 40 coins
  expect(await sponsoring(POLL, order)).toBe(false);
  expect(alertMessages()).toEqual([ALREADY_SPONSORED[0]]);
  expect(isShownAsSponsored()).toBe(true);
  await waitFor(() => expect(storage.userBalance.get()).toBe(balanceBefore - 40));
});

test("while the outcome of an order is unknown, the user can't confirm another", async () => {
  // Collects the status of each render, since a brief `ready` would be missed by looking only at
  // the final one.
  const statuses: string[] = [];
  const { result } = await renderHook(
    () => {
      const current = useSponsoringStatus(POLL);
      statuses.push(current.status);
      return current;
    },
    { wrapper: openScreen() },
  );
  await waitFor(() => expect(result.current.status).toBe('ready'));

  await failOrder({ lose: true });
  // After the lost answer, loading the opinion tells whether the order was placed. Dropping two of
  // these loads prolongs the uncertainty.
  await dev('rule', { method: 'GET', path: `api/opinions/${POLL}`, times: 2, drop: true });
  // Forgets the `ready` from before the order.
  statuses.length = 0;
  let hasSucceeded: Promise<boolean>;
  // `void` keeps the promise from `act`, which would otherwise wait for the order to end.
  await act(() => void (hasSucceeded = sponsoring(POLL, order)));
  expect(await act(() => hasSucceeded)).toBe(true);
  await waitFor(() => expect(result.current.status).toBe('sponsored'));
  expect(statuses).not.toContain('ready');
  expect(storage.userBalance.get()).toBe(balanceBefore - PRICE);
});

test('an order that ends after sign-out shows no message', async () => {
  await failOrder({ delay: 200 });
  const hasSucceeded = sponsoring(POLL, order);
  // By now `sponsoring` has taken the signal of the old session, as it runs synchronously up to
  // its first await.
  session.dispatch({ type: 'SIGN_OUT' });
  expect(await hasSucceeded).toBe(false);
  expect(alertMessages()).toEqual([]);
});
