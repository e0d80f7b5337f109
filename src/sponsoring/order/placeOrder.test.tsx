import { act, renderHook, waitFor } from '@testing-library/react-native';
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
import { firstOrder } from './order';
import { sponsoring, useSponsoringStatus } from './placeOrder';

jest.mock('@/platform/dialogs');
jest.mock('@/core/api/retry');
withLocalBackEnd();

const POLL = 1161;
const order = { ...firstOrder, views: 3000 };
const failOrder = (fault: object) => dev('rule', { method: 'POST', path: 'api/sponsoring', times: 1, ...fault });
const isShownAsSponsored = () => !!queryClient.getQueryData(opinionQuery(POLL).queryKey)?.sond_sponsored;

let before: number;
beforeEach(async () => {
  jest.mocked(showAlert).mockClear();
  before = await getUserBalance();
  await queryClient.fetchQuery(opinionQuery(POLL));
});

test.each([
  ['is answered', {}],
  ['loses its answer', { lose: true }],
])('an order that %s is paid once, however often it is confirmed', async (_, fault) => {
  await failOrder(fault);
  expect(await Promise.all([sponsoring(POLL, order), sponsoring(POLL, order)])).toEqual([true, false]);
  expect(alertMessages()).toEqual([expect.stringMatching(new RegExp(`\\(120 coins\\)\\.\n.*: ${before - 120}\\.`))]);
  expect(isShownAsSponsored()).toBe(true);
  await waitFor(() => expect(storage.userBalance.get()).toBe(before - 120));
});

test.each([
  ...[400, 402, 403, 422].map((status) => [{ status, body: {} }, 'profil:insufficientBalance'] as const),
  [{ status: 200, body: { success: false } }, 'profil:insufficientBalance'],
  [{ status: 500, body: {} }, 'opinion:anErrorHasOccurredTryAgain'],
  [{ drop: true }, 'login:messageNoInternetConnection'],
] as const)('%j is told as %s', async (fault, key) => {
  await failOrder(fault);
  expect(await sponsoring(POLL, order)).toBe(false);
  expect(alertMessages()).toEqual([text(key)]);
  expect(isShownAsSponsored()).toBe(false);
});

test('while nobody knows how an order has ended, nothing can be confirmed', async () => {
  const seen: string[] = [];
  const { result } = await renderHook(
    () => {
      const now = useSponsoringStatus(POLL);
      seen.push(now.standing);
      return now;
    },
    { wrapper: openScreen() },
  );
  await waitFor(() => expect(result.current.standing).toBe('open'));

  await failOrder({ lose: true });
  await dev('rule', { method: 'GET', path: `api/opinions/${POLL}`, times: 2, drop: true });
  seen.length = 0;
  let ended: Promise<boolean>;
  await act(() => void (ended = sponsoring(POLL, order)));
  expect(await act(() => ended)).toBe(true);
  await waitFor(() => expect(result.current.standing).toBe('sponsored'));
  expect(seen).not.toContain('open');
  expect(storage.userBalance.get()).toBe(before - 120);
});

test('the next account hears nothing of an order', async () => {
  await failOrder({ delay: 200 });
  const ended = sponsoring(POLL, order);
  session.dispatch({ type: 'SIGN_OUT' });
  expect(await ended).toBe(false);
  expect(alertMessages()).toEqual([]);
});
