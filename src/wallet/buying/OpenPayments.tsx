import type { PendingPayment } from '@/core/records/wallet';
import { storage } from '@/core/storage/storage';
import { useStored } from '@/core/storage/useStored';
import { type PaymentSlot, cancelledPaymentSlot, paymentSlots } from '../topUp/paymentSlots';
import { showOutcome } from '../topUp/showOutcome';
import { cancelTopUp, confirmTopUp } from '../topUp/topUp';
import { PaymentNotice } from './PaymentNotice';
import { useIsRunning } from './usePayment';

/** Every payment that has not come to its end. One that lies aside is named only once it has turned out to be paid. */
export function OpenPayments() {
  const aside = useStored(storage.cancelledTransactions) ?? [];
  return (
    <>
      {Object.values(paymentSlots).map((place) => (
        <OfOperator key={place.key} place={place} />
      ))}
      {aside.map(
        (payment) =>
          payment.step === 'paid' && (
            <OpenPayment key={payment.IdTransaction} place={cancelledPaymentSlot(payment)} payment={payment} />
          ),
      )}
    </>
  );
}

function OfOperator({ place }: { place: (typeof paymentSlots)[keyof typeof paymentSlots] }) {
  const payment = useStored(place);
  return payment?.topUp && <OpenPayment place={place} payment={payment} />;
}

function OpenPayment({ place, payment }: { place: PaymentSlot; payment: PendingPayment }) {
  const isRunning = useIsRunning(place);
  if (isRunning && payment.step === 'asked') return null; // its answer may still come
  return (
    <PaymentNotice
      payment={payment}
      isBusy={isRunning}
      onConfirm={() => void showOutcome(confirmTopUp(place))}
      onCancel={() => void showOutcome(cancelTopUp(place))}
    />
  );
}
