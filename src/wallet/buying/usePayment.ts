import { type RouteProp, useRoute } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useStore } from 'zustand';
import type { RouteParams } from '@/core/navigation/routes';
import { useStored } from '@/core/storage/useStored';
import { type PaymentSlot, paymentSlots } from '../topUp/paymentSlots';
import { showOutcome } from '../topUp/showOutcome';
import { cancelTopUp, confirmTopUp, runningPayments, startTopUp } from '../topUp/topUp';
import { isPaid, useLeaveAfterPayment } from './useLeaveAfterPayment';

/** A request for this payment is on its way, whoever has sent it. */
export const useIsRunning = ({ key }: PaymentSlot) => useStore(runningPayments(), (running) => !!running[key]);

/** What an operator's screen shows and does. Its payment goes on when the screen is left. */
export function usePayment() {
  const { params } = useRoute<RouteProp<RouteParams, 'ConfirmPaymentMTN'>>();
  const place = paymentSlots[params.operator];
  const payment = useStored(place);
  const isRunning = useIsRunning(place);
  const [isCancelling, setCancelling] = useState(false);
  const isOpened = useRef(false);
  const needsCode = params.operator === 'orange';

  const { isLeaving, leave } = useLeaveAfterPayment(place, (outcome) => {
    // After a refusal another code can be tried in place.
    const isOver = !place.get() && (!needsCode || isPaid(outcome) || outcome === 'closed');
    return isOver ? (isPaid(outcome) ? 'wallet' : 'back') : undefined;
  });

  const start = (otp?: string) => void showOutcome(startTopUp(params, otp));

  async function cancel() {
    setCancelling(true);
    const outcome = await showOutcome(cancelTopUp(place));
    setCancelling(false);
    if (outcome === 'unanswered') leave('back');
  }

  const open = useEffectEvent(() => {
    if (isOpened.current) return; // an effect may run twice, and this one charges
    isOpened.current = true;
    if (!needsCode || place.get()) start();
  });
  useEffect(() => open(), []);

  return {
    /** An open payment is shown as it was started, whatever has led here. */
    topUp: payment?.topUp ?? params,
    payment: payment?.topUp && payment,
    isBusy: isRunning || isLeaving,
    isCancelling,
    start,
    confirm: () => void showOutcome(confirmTopUp(place)),
    cancel: () => void cancel(),
  };
}

export type Paying = ReturnType<typeof usePayment>;
