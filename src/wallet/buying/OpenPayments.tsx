import type { PendingPayment } from '@/core/records/wallet';
import { storage } from '@/core/storage/storage';
import { useStored } from '@/core/storage/useStored';
import { cancelledPaymentSlot, type PaymentSlot, paymentSlots } from '../topUp/paymentSlots';
import { showOutcome } from '../topUp/showOutcome';
import { cancelTopUp, confirmTopUp } from '../topUp/topUp';
import { PaymentNotice } from './PaymentNotice';
import { useIsRunning } from './usePayment';

/** All unfinished payments. Those that were set aside are shown only once they are paid. */
export function OpenPayments() {
  const paymentsSetAside = useStored(storage.cancelledTransactions) ?? [];
  return (
    <>
      {Object.values(paymentSlots).map((slot) => (
        <OperatorPayment key={slot.key} slot={slot} />
      ))}
      {paymentsSetAside.map(
        (payment) =>
          payment.step === 'paid' && (
            <OpenPayment key={payment.IdTransaction} slot={cancelledPaymentSlot(payment)} payment={payment} />
          ),
      )}
    </>
  );
}

function OperatorPayment({ slot }: { slot: (typeof paymentSlots)[keyof typeof paymentSlots] }) {
  const payment = useStored(slot);
  return payment?.topUp && <OpenPayment slot={slot} payment={payment} />;
}

function OpenPayment({ slot, payment }: { slot: PaymentSlot; payment: PendingPayment }) {
  const isRunning = useIsRunning(slot);
  if (isRunning && payment.step === 'chargeRequested') return null; // its answer may still arrive
  return (
    <PaymentNotice
      payment={payment}
      isBusy={isRunning}
      onConfirm={() => void showOutcome(confirmTopUp(slot))}
      onCancel={() => void showOutcome(cancelTopUp(slot))}
    />
  );
}
