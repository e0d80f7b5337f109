import { type RouteProp, useRoute } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useStore } from 'zustand';
import type { RouteParams } from '@/core/navigation/routes';
import { useStored } from '@/core/storage/useStored';
import { type PaymentPlace, places } from '../topUp/places';
import { tellOutcome } from '../topUp/tellOutcome';
import { cancelTopUp, confirmTopUp, runs, startTopUp } from '../topUp/topUp';
import { isPaid, useWayOut } from './useWayOut';

/** A request for this payment is on its way, whoever has sent it. */
export const useIsRunning = ({ key }: PaymentPlace) => useStore(runs(), (running) => !!running[key]);

/** What an operator's screen shows and does. Its payment goes on when the screen is left. */
export function usePayment() {
  const { params } = useRoute<RouteProp<RouteParams, 'ConfirmPaymentMTN'>>();
  const place = places[params.operator];
  const payment = useStored(place);
  const isRunning = useIsRunning(place);
  const [isCancelling, setCancelling] = useState(false);
  const isOpened = useRef(false);
  const needsCode = params.operator === 'orange';

  const { isLeaving, leave } = useWayOut(place, (outcome) => {
    // After a refusal another code can be tried in place.
    const isOver = !place.get() && (!needsCode || isPaid(outcome) || outcome === 'closed');
    return isOver ? (isPaid(outcome) ? 'wallet' : 'back') : undefined;
  });

  const start = (otp?: string) => void tellOutcome(startTopUp(params, otp));

  async function cancel() {
    setCancelling(true);
    const outcome = await tellOutcome(cancelTopUp(place));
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
    confirm: () => void tellOutcome(confirmTopUp(place)),
    cancel: () => void cancel(),
  };
}

export type Paying = ReturnType<typeof usePayment>;
