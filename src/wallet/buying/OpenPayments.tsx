import type { PendingPayment } from '@/core/records/wallet';
import { storage } from '@/core/storage/storage';
import { useStored } from '@/core/storage/useStored';
import { placeOf, places } from '../topUp/places';
import { tellOutcome } from '../topUp/tellOutcome';
import { cancelTopUp, confirmTopUp } from '../topUp/topUp';
import { PaymentNotice } from './PaymentNotice';
import { useIsRunning } from './usePayment';

/** Every payment that has not come to its end. A cancelled one is named only once it has turned out to be paid. */
export function OpenPayments() {
  const ofOperators = [
    useStored(places.mtn),
    useStored(places.moov),
    useStored(places.orange),
    useStored(places.kessamo),
  ];
  const cancelled = useStored(storage.cancelledTransactions) ?? [];
  return [...ofOperators, ...cancelled.filter(({ step }) => step === 'paid')].map(
    (payment) => payment?.topUp && <OpenPayment key={placeOf(payment).key} payment={payment} />,
  );
}

function OpenPayment({ payment }: { payment: PendingPayment }) {
  const place = placeOf(payment);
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
