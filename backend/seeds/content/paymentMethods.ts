import type { TransactionMethod } from '@/core/records/wallet';

/** The payment methods for coins. The logo is a file under `backend/media/`, the fees are in percent. */
export type PaymentMethod = { tag: TransactionMethod['method_tag']; name: string; fees: string; logo: string };

export const paymentMethods: readonly PaymentMethod[] = [
  { tag: 'VISA', name: 'Visa', fees: '3.5', logo: 'methods/visa.png' },
  { tag: 'MASTER_CARD', name: 'Mastercard', fees: '3.5', logo: 'methods/mastercard.png' },
  { tag: 'WAVE', name: 'Wave', fees: '1', logo: 'methods/wave.png' },
  { tag: 'ORANGE_MONEY', name: 'Orange Money', fees: '2', logo: 'methods/orange_money.png' },
  { tag: 'MTN_MOMO', name: 'MTN MoMo', fees: '2', logo: 'methods/mtn_momo.png' },
  { tag: 'MOOV_FLOOZ', name: 'Moov Flooz', fees: '2', logo: 'methods/moov_flooz.png' },
  { tag: 'KESSAMO', name: 'Kessamo', fees: '0', logo: 'methods/kessamo.png' },
];
