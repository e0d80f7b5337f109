import type { PendingPayment } from '@/core/records/wallet';
import { storage } from '@/core/storage/storage';
import { useStored } from '@/core/storage/useStored';
import { type PaymentPlace, placeAside, places } from '../topUp/places';
import { tellOutcome } from '../topUp/tellOutcome';
import { cancelTopUp, confirmTopUp } from '../topUp/topUp';
import { PaymentNotice } from './PaymentNotice';
import { useIsRunning } from './usePayment';

/** Every payment that has not come to its end. One that lies aside is named only once it has turned out to be paid. */
export function OpenPayments() {
  const aside = useStored(storage.cancelledTransactions) ?? [];
  return (
    <>
      {Object.values(places).map((place) => (
        <OfOperator key={place.key} place={place} />
      ))}
      {aside.map(
        (payment) =>
          payment.step === 'paid' && (
            <OpenPayment key={payment.IdTransaction} place={placeAside(payment)} payment={payment} />
          ),
      )}
    </>
  );
}

function OfOperator({ place }: { place: (typeof places)[keyof typeof places] }) {
  const payment = useStored(place);
  return payment?.topUp && <OpenPayment place={place} payment={payment} />;
}

function OpenPayment({ place, payment }: { place: PaymentPlace; payment: PendingPayment }) {
  const isRunning = useIsRunning(place);
  if (isRunning && payment.step === 'asked') return null; // its answer may still come
  return (
    <PaymentNotice
      payment={payment}
      isBusy={isRunning}
      onConfirm={() => void tellOutcome(confirmTopUp(place))}
      onCancel={() => void tellOutcome(cancelTopUp(place))}
    />
  );
}
