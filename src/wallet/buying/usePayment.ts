import { type RouteProp, useFocusEffect, useRoute } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useStore } from 'zustand';
import { useMove } from '@/core/navigation/move';
import type { RouteParams } from '@/core/navigation/routes';
import { useStored } from '@/core/storage/useStored';
import { type PaymentPlace, places } from '../topUp/places';
import { tellOutcome } from '../topUp/tellOutcome';
import { cancelTopUp, confirmTopUp, type TopUpOutcome, runs, startTopUp } from '../topUp/topUp';

/** A request for this payment is on its way, whoever has sent it. */
export const useIsRunning = ({ key }: PaymentPlace) => useStore(runs(), (running) => !!running[key]);

/** What an operator's screen shows and does. Its payment goes on when the screen is left. */
export function usePayment() {
  const { params } = useRoute<RouteProp<RouteParams, 'ConfirmPaymentMTN'>>();
  const { replace, goBack } = useMove();
  const place = places[params.operator];
  const payment = useStored(place);
  const isRunning = useIsRunning(place);
  const [isCancelling, setCancelling] = useState(false);
  const [end, setEnd] = useState<'wallet' | 'back'>();
  const isOpened = useRef(false);
  const needsCode = params.operator === 'orange';

  // The payment may also be brought to its end from the wallet, or from this screen in another tab.
  useEffect(() => {
    const leaveAfter = (outcome: TopUpOutcome) => {
      // After a refusal another code can be tried in place.
      const isPaid = outcome === 'credited' || outcome === 'notCredited'; // no way back to the button that pays
      const isOver = !place.get() && (!needsCode || isPaid || outcome === 'closed');
      if (isOver) setEnd((earlier) => earlier ?? (isPaid ? 'wallet' : 'back'));
    };
    return runs().subscribe((running) => void running[place.key]?.then(leaveAfter));
  }, [place, needsCode]);

  const start = (otp?: string) => void tellOutcome(startTopUp(params, otp));

  async function cancel() {
    setCancelling(true);
    const outcome = await tellOutcome(cancelTopUp(place));
    setCancelling(false);
    if (outcome === 'unanswered') setEnd('back');
  }

  const open = useEffectEvent(() => {
    if (isOpened.current) return; // an effect may run twice, and this one charges
    isOpened.current = true;
    if (!needsCode || place.get()) start();
  });
  useEffect(() => open(), []);

  // Only a screen in view leaves: it would take another one's place otherwise.
  const hasLeft = useRef(false);
  useFocusEffect(() => {
    if (!end || hasLeft.current) return;
    hasLeft.current = true;
    if (end === 'wallet') replace('ProfileBalance', { isAfterTopUp: true });
    else goBack();
  });

  return {
    /** An open payment is shown as it was started, whatever has led here. */
    topUp: payment?.topUp ?? params,
    payment: payment?.topUp && payment,
    isBusy: isRunning || !!end,
    isCancelling,
    start,
    confirm: () => void tellOutcome(confirmTopUp(place)),
    cancel: () => void cancel(),
  };
}

export type Paying = ReturnType<typeof usePayment>;
