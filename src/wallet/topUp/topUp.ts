import { createStore, type StoreApi } from 'zustand/vanilla';
import { hitFullTimeout, wasNeverSent, isAborted, isUnanswered } from '@/core/api/ApiFailure';
import { loadPages } from '@/core/api/pages';
import { retry } from '@/core/api/retry';
import { walletKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import { getUserBalance } from '@/core/coins/balance';
import { toTimestamp } from '@/core/format/dates';
import type { StartedPayment, TopUp, Transaction } from '@/core/records/wallet';
import { storeFor } from '@/core/session/accountStorage';
import { session } from '@/core/session/session';
import { storage } from '@/core/storage/storage';
import { keyValueStore } from '@/platform/keyValueStore';
import { isOnline } from '@/platform/network';
import { confirmVokariTransaction, createVokariTransaction, fetchTransactions } from '../api';
import { confirmKessamoTransaction, createKessamoTransaction, type Refusal } from './kessamo';
import { type PaymentSlot, cancelledPaymentSlot, paymentSlots } from './paymentSlots';

// A top-up goes: asked → started → paid → recorded (it has its `transac_id`) → confirmed.
//
// Each step is stored before the next request leaves, and each request is made from what is stored. So the app may be
// closed anywhere, and going on is the same as going on after a failure. A payment leaves the store when it is
// confirmed or its operator says no; until then that operator is not asked to charge again, unless the payment lies
// aside.

export type TopUpOutcome =
  | Refusal
  /** Nothing was sent. */
  | 'offline'
  /** Nothing was sent, since the phone has no room to note it. */
  | 'full'
  /** The charge got no answer that says yes or no, and there is no way to ask about it. */
  | 'unknown'
  /** Nothing was done, since the user has yet to read of such a charge. */
  | 'stillUnknown'
  /** The user has to approve it now. */
  | 'started'
  /** Nothing was charged, since an earlier payment is still open. */
  | 'earlier'
  | 'waiting'
  /** The operator did not say how it stands. */
  | 'unanswered'
  /** The operator says so, but may be wrong: it lies aside. */
  | 'unpaid'
  /** Paid, but the back end has not taken it. */
  | 'notCredited'
  | 'credited'
  /** Cancelled, or ended elsewhere. */
  | 'closed'
  /** The session has ended. */
  | 'aborted';

type Runs = Record<string, Promise<TopUpOutcome> | undefined>;
const byAccount = new Map<number, StoreApi<Runs>>();

/** Of the account, not of its session: a charge may still run when it is back. */
export function runningPayments(): StoreApi<Runs> {
  const { user_id } = session.state().user;
  const known = byAccount.get(user_id) ?? createStore<Runs>(() => ({}));
  byAccount.set(user_id, known);
  return known;
}

/** One run for a payment at a time: a second press, or a second screen, shares the outcome of the first. */
function alone({ key }: PaymentSlot, work: () => Promise<TopUpOutcome>): Promise<TopUpOutcome> {
  const store = runningPayments();
  const run =
    store.getState()[key] ??
    work()
      .catch((failure: unknown) => (isAborted(failure) ? ('aborted' as const) : Promise.reject(failure)))
      .finally(() => store.setState({ [key]: undefined }));
  store.setState({ [key]: run });
  return run;
}

/** For `catch`. The end of the session ends the run: its next step would be taken in another account's name. */
const orElse =
  <const Value>(value: Value) =>
  (failure: unknown): Value => {
    if (isAborted(failure)) throw failure;
    return value;
  };

/** A refusal too is tried again: money has moved. */
const insist = <Result>(attempt: () => Promise<Result>) =>
  retry(attempt, { unless: (failure) => isAborted(failure) || hitFullTimeout(failure) });

const stored = (place: PaymentSlot) => place.get() as StartedPayment;
const note = (place: PaymentSlot, facts: Partial<StartedPayment>) => place.set({ ...stored(place), ...facts });

function layAside(place: PaymentSlot) {
  if (place.isAside) return;
  cancelledPaymentSlot(stored(place)).set(place.get());
  place.set(null);
}

/** Pays for a top-up, unless its operator has a payment open: that one is then taken up in its place. */
export function startTopUp(topUp: TopUp, otp?: string): Promise<TopUpOutcome> {
  const place = paymentSlots[topUp.operator];
  return alone(place, async () => {
    const earlier = place.get();
    if (!earlier) return charge(place, topUp, otp);
    // The bare answer of the service, as older versions stored it.
    if (!earlier.topUp) note(place, { step: 'started', topUp, askedAt: 0 });
    return stored(place).step === 'started' ? 'earlier' : goOn(place);
  });
}

/** Takes a payment as far as it will go. It never charges. */
export const confirmTopUp = (place: PaymentSlot) => alone(place, () => goOn(place));

/**
 * Makes room for another payment. No operator can be told to cancel, so one that is not settled is only set aside,
 * and credited if it turns out to be paid.
 */
export async function cancelTopUp(place: PaymentSlot): Promise<TopUpOutcome> {
  const before = await runningPayments().getState()[place.key];
  if (before === 'aborted') return before;
  if (before === 'unknown') return 'stillUnknown';
  return alone(place, async () => {
    const payment = place.get();
    if (payment && payment.step !== 'asked') {
      const status = payment.step === 'paid' ? 'paid' : await askStatus(place).catch(statusOfFailure);
      if (status === 'paid') return credit(place);
      if (status === 'unanswered') return status;
      if (status === 'waiting') layAside(place);
    }
    place.set(null);
    return 'closed';
  });
}

/** An answer that means nothing may stay the same for ever, and must not block its operator so long. */
const statusOfFailure = (failure: unknown) => orElse(isUnanswered(failure) ? 'unanswered' : 'waiting')(failure);

/** For the answer, kept whole, and each later step beside the one before it. */
const ROOM = ' '.repeat(8000);
const room = storage.roomForPayment;

async function charge(place: PaymentSlot, topUp: TopUp, otp?: string): Promise<TopUpOutcome> {
  const signal = session.signal();
  const { user_id } = session.state().user;
  const canSend = await isOnline().catch(() => true);
  if (signal.aborted) return 'aborted';
  if (!canSend) return 'offline';

  const asked = { topUp, askedAt: Date.now() };
  place.set({ ...asked, step: 'asked' });
  room.set(ROOM);
  if (![place, room].every(({ key }) => keyValueStore.isWritten(key))) {
    for (const one of [place, room]) one.set(null);
    return 'full';
  }
  const answer = await createKessamoTransaction(topUp, otp).catch((failure: unknown) =>
    wasNeverSent(failure) ? ('offline' as const) : ('unknown' as const),
  );
  room.set(null);
  if (answer !== 'unknown') {
    const step = topUp.operator === 'kessamo' ? 'paid' : 'started';
    storeFor(user_id, place, typeof answer === 'string' ? null : { ...answer, ...asked, step });
  }
  if (signal.aborted) return 'aborted';
  if (typeof answer === 'string') return answer;
  return topUp.operator === 'mtn' || topUp.operator === 'moov' ? 'started' : goOn(place);
}

async function goOn(place: PaymentSlot): Promise<TopUpOutcome> {
  const payment = place.get();
  if (!payment) return 'closed';
  if (payment.step === 'asked') return 'stillUnknown';
  if (payment.step === 'started') {
    // The back end hears of an Orange payment before it is settled. What fails here is made up for once it is paid.
    if (payment.topUp.operator === 'orange') await record(place).catch(orElse(null));
    // Nobody waits for one that lies aside, and the next opening asks again.
    const asking = place.isAside ? askStatus(place) : insist(() => askStatus(place));
    const status = await asking.catch(orElse('unanswered'));
    if (status !== 'paid') return status;
  }
  return credit(place);
}

/** No operator lets its customer approve a payment so late. */
const LONGEST_APPROVAL_MS = 7 * 24 * 60 * 60 * 1000;

async function askStatus(place: PaymentSlot) {
  const payment = stored(place);
  const status = await confirmKessamoTransaction(payment.topUp.operator, payment);
  const isPastHope = place.isAside && payment.askedAt < Date.now() - LONGEST_APPROVAL_MS;
  if (status === 'paid') note(place, { step: 'paid' });
  else if (status === 'failed' || isPastHope) place.set(null);
  else if (status === 'unpaid') layAside(place);
  return status;
}

async function credit(place: PaymentSlot): Promise<TopUpOutcome> {
  try {
    const transac_id = await insist(() => record(place));
    await insist(() => confirmVokariTransaction(transac_id));
  } catch (failure) {
    if (isAborted(failure)) throw failure;
    if (!isUnanswered(failure)) layAside(place); // the answer may stay the same for ever
    return 'notCredited';
  }
  place.set(null);
  retry(() => getUserBalance()).catch(() => {}); // the coins are there, whether or not this tells of them
  void queryClient.resetQueries({ queryKey: walletKeys.history });
  return 'credited';
}

/**
 * After a lost answer it is sent again only when the history shows that it is not there. One look is enough: a twin that
 * comes late names the same payment, and brings no coins, since only one of the two is ever confirmed.
 */
async function record(place: PaymentSlot): Promise<number> {
  const payment = stored(place);
  if (payment.transac_id) return payment.transac_id;
  const { topUp, isSent } = payment;
  const found = isSent ? await findRecord(payment) : undefined;
  note(place, { isSent: true });
  const transac_id =
    found ?? (await createVokariTransaction(topUp, payment, { number: topUp.phoneNumber, fees: topUp.frais_operator }));
  note(place, { transac_id });
  return transac_id;
}

/** By so much the phone's clock may be ahead of the back end's. */
const CLOCK_GAP_MS = 24 * 60 * 60 * 1000;

async function findRecord({ IdTransaction, askedAt }: StartedPayment): Promise<number | undefined> {
  const isIt = (row: Transaction) => String(row.transac_merchand_order_id) === String(IdTransaction);
  const isPastIt = (rows: Transaction[]) => toTimestamp(rows.at(-1)?.transac_date) < askedAt - CLOCK_GAP_MS;
  const rows = await loadPages(
    (page) => fetchTransactions(page),
    (latest) => latest.some(isIt) || isPastIt(latest),
  );
  return rows.find(isIt)?.transac_id;
}
