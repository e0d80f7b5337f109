import type { PendingPayment, StartedPayment } from '@/core/records/wallet';
import { storage } from '@/core/storage/storage';
import type { Stored } from '@/core/storage/stored';
import type { Operator } from './kessamo';

/** Stores one payment until it is finished. */
export type PaymentSlot = Pick<Stored<PendingPayment>, 'key' | 'get' | 'set'> & { isSetAside?: true };

/** Each operator has one open payment at a time. */
export const paymentSlots: Record<Operator, Stored<PendingPayment>> = {
  mtn: storage.lastMtnTransaction,
  moov: storage.lastMoovTransaction,
  orange: storage.lastOrangeTransaction,
  kessamo: storage.lastKessamoTransaction,
};

/**
 * The slot of a payment that was set aside: it doesn't block the operator's next payment, but can still be credited.
 */
export function cancelledPaymentSlot({ IdTransaction }: StartedPayment): PaymentSlot {
  const matches = (payment: StartedPayment) => payment.IdTransaction === IdTransaction;
  return {
    key: `${storage.cancelledTransactions.key} ${IdTransaction}`,
    isSetAside: true,
    get: () => storage.cancelledTransactions.get()?.find(matches),
    set: (payment) =>
      storage.cancelledTransactions.update((all = []) => [
        ...all.filter((other) => !matches(other)),
        ...(payment && payment.step !== 'chargeRequested' ? [payment] : []),
      ]),
  };
}
