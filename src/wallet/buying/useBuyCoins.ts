import { useNavigation } from '@react-navigation/native';
import { useRef } from 'react';
import { logBug } from '@/async/logBug';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import type { RouteParams } from '@/core/navigation/routes';
import { session } from '@/core/session/session';
import { useSending } from '@/core/ui/useSending';
import { text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { openUrl } from '@/platform/links';
import { localPrices, type Rate, withFees } from '../prices';
import type { CardBrand } from '../topUp/kessamo';
import { payByCard } from '../topUp/payByCard';
import { paymentSlots } from '../topUp/paymentSlots';
import { isPaid, useLeaveAfterPayment } from './useLeaveAfterPayment';

const CARDS: Partial<Record<string, CardBrand>> = { VISA: 'visa', MASTER_CARD: 'mastercard' };

const OPERATORS = {
  ORANGE_MONEY: { operator: 'orange', route: 'ConfirmPaymentOrange' },
  MTN_MOMO: { operator: 'mtn', route: 'ConfirmPaymentMTN' },
  MOOV_FLOOZ: { operator: 'moov', route: 'ConfirmPaymentMoov' },
  KESSAMO: { operator: 'kessamo', route: 'ConfirmPaymentKessamo' },
} as const;

/** The prices of an order, and the function that pays by card or opens the operator's screen. */
export function useBuyCoins(
  { price_id, transaction_type, payment_method, amount }: RouteParams['BuyCoins'],
  rate: Rate,
) {
  const { isFocused } = useNavigation();
  const { push, popTo } = useAppNavigation();
  const { isSending: isPaying, send } = useSending();

  const { method_tag, method_fees } = payment_method;
  const card = CARDS[method_tag];
  const mobileMoney = method_tag in OPERATORS ? OPERATORS[method_tag as keyof typeof OPERATORS] : undefined;
  const purchase = { price_id, transaction_type, payment_method };
  const dollars = withFees(amount, method_fees);
  const local = localPrices(amount, method_fees, rate);

  /** A payment that another screen has started doesn't close this screen. */
  const hasStartedPayment = useRef(false);
  useLeaveAfterPayment(mobileMoney && paymentSlots[mobileMoney.operator], (outcome) =>
    hasStartedPayment.current && isPaid(outcome) ? 'wallet' : undefined,
  );

  async function openCardPage(page: string) {
    if (!isFocused()) return; // the user has left the screen
    await openUrl(page);
    popTo('ProfileBalance');
  }

  async function buy(chosenCard: CardBrand) {
    const signal = session.signal();
    await payByCard(chosenCard, purchase, local, dollars.fees)
      .then(openCardPage)
      .catch((failure: unknown) => {
        logBug(failure);
        if (!signal.aborted) showAlert('', text('profil:transactionFailedTryAgain'));
      });
  }

  function confirmPayment(input: string) {
    const phoneNumber = input.trim();
    if (!isFocused()) return;
    if (card) void send(() => buy(card));
    else if (!phoneNumber) showAlert('', text('profil:enterThePhoneNumberToBeCharged'));
    else if (mobileMoney) {
      hasStartedPayment.current = true;
      push(mobileMoney.route, { ...purchase, ...local, phoneNumber, operator: mobileMoney.operator });
    }
  }

  return { isCard: !!card, operator: mobileMoney?.operator, dollars, local, isPaying, confirmPayment };
}
