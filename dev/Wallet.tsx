import type { KessamoTransactionDetails, TopUp } from '@/core/records/wallet';
import { paymentMethods } from '@/wallet/buying/offers';
import { OffersSheet } from '@/wallet/buying/OffersSheet';
import { PaymentNotice } from '@/wallet/buying/PaymentNotice';
import { OpenButton } from './OpenButton';
import { Section } from './Section';

const nothing = () => {};

export function Wallet() {
  const topUp: TopUp = {
    price_id: 2,
    transaction_type: 'Reload',
    payment_method: paymentMethods()[0]!,
    phoneNumber: '0701020304',
    operator: 'orange',
    amount: 604,
    frais_operator: 12,
    total: 616,
    devise: 'XOF',
  };
  return (
    <>
      <Section title="OffersSheet">
        <OpenButton title="Offers">{(open, close) => <OffersSheet open={open} onClose={close} />}</OpenButton>
        <OpenButton title="No offers">
          {(open, close) => <OffersSheet open={open} onClose={close} offers={[]} />}
        </OpenButton>
      </Section>
      <Section title="PaymentNotice">
        {(['chargeRequested', 'started', 'paid'] as const).map((step) => (
          <PaymentNotice
            key={step}
            // The notice shows no details of the transaction.
            payment={{ ...({} as KessamoTransactionDetails), step, topUp, askedAt: 0 }}
            isBusy={false}
            onConfirm={nothing}
            onCancel={nothing}
          />
        ))}
      </Section>
    </>
  );
}
