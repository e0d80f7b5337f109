import { useFocusEffect } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import type { PaymentSlot } from '../topUp/paymentSlots';
import { runningPayments, type TopUpOutcome } from '../topUp/topUp';

export type PaymentExit = 'wallet' | 'back';

/** From here there is no way back to a button that pays. */
export const isPaid = (outcome: TopUpOutcome) => outcome === 'credited' || outcome === 'notCredited';

/**
 * For a screen that leaves with its payment, wherever that has come to its end: also from the wallet, or from the same
 * screen in another tab. `wayAfter` tells where to. The wallet takes the place of all that led to the payment.
 */
export function useLeaveAfterPayment(
  place: PaymentSlot | undefined,
  wayAfter: (outcome: TopUpOutcome) => PaymentExit | undefined,
) {
  const { popTo, goBack } = useAppNavigation();
  const [wayOut, setWayOut] = useState<PaymentExit>();
  const hear = useEffectEvent((outcome: TopUpOutcome) => setWayOut((earlier) => earlier ?? wayAfter(outcome)));
  useEffect(
    () => place && runningPayments().subscribe((running) => void running[place.key]?.then((outcome) => hear(outcome))),
    [place],
  );

  // Only a screen in view leaves: it would take another one's place otherwise.
  const hasLeft = useRef(false);
  useFocusEffect(() => {
    if (!wayOut || hasLeft.current) return;
    hasLeft.current = true;
    if (wayOut === 'wallet') popTo('ProfileBalance', { isAfterTopUp: true });
    else goBack();
  });

  return { isLeaving: !!wayOut, leave: setWayOut };
}
