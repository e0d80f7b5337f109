import { storage } from '@/core/storage/storage';
import { perSession } from '@/core/session/perSession';
import { type PaymentSlot, cancelledPaymentSlot, paymentSlots } from './paymentSlots';
import { showOutcome } from './showOutcome';
import { confirmTopUp } from './topUp';

const start = perSession(() => ({ isOver: false }));

/**
 * At the start of the app and at each opening of the wallet: credits what is paid, and asks after what was cancelled.
 * What waits for an approval is asked after at the start alone, since the app may have been closed after it; else it
 * waits for the user's press. Only a success is told, and what has taken such a payment out of the wallet.
 */
export async function resumeTopUps() {
  const isAt = (step: string) => (place: PaymentSlot) => place.get()?.step === step;
  const all: PaymentSlot[] = Object.values(paymentSlots);
  const waiting = start().isOver ? [] : all.filter(isAt('started'));
  if (!start().isOver) storage.roomForPayment.set(null); // the app may have ended during a charge
  start().isOver = true;
  const cancelled = storage.cancelledTransactions.get()?.map(cancelledPaymentSlot) ?? [];
  await Promise.all(
    [...all.filter(isAt('paid')), ...waiting, ...cancelled].map(async (place) => {
      const run = confirmTopUp(place);
      const outcome = await run;
      const hasGone = !place.isAside && (outcome === 'failed' || outcome === 'unpaid');
      if (outcome === 'credited' || hasGone) await showOutcome(run);
    }),
  );
}
