import type { PendingPayment, StartedPayment } from '@/core/records/wallet';
import { storage } from '@/core/storage/storage';
import type { Stored } from '@/core/storage/stored';
import type { Operator } from './kessamo';

/** Where one payment is stored until it has ended. */
export type PaymentSlot = Pick<Stored<PendingPayment>, 'key' | 'get' | 'set'> & { isAside?: true };

/** An operator has one payment at a time. */
export const paymentSlots: Record<Operator, Stored<PendingPayment>> = {
  mtn: storage.lastMtnTransaction,
  moov: storage.lastMoovTransaction,
  orange: storage.lastOrangeTransaction,
  kessamo: storage.lastKessamoTransaction,
};

/** Out of the way of its operator's next payment, yet asked after and credited as any other. */
export function cancelledPaymentSlot({ IdTransaction }: StartedPayment): PaymentSlot {
  const isIt = (payment: StartedPayment) => payment.IdTransaction === IdTransaction;
  return {
    key: `${storage.cancelledTransactions.key} ${IdTransaction}`,
    isAside: true,
    get: () => storage.cancelledTransactions.get()?.find(isIt),
    set: (payment) =>
      storage.cancelledTransactions.update((all = []) => [
        ...all.filter((other) => !isIt(other)),
        ...(payment && payment.step !== 'asked' ? [payment] : []),
      ]),
  };
}
