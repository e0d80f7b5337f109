import { useFocusEffect } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import type { PaymentSlot } from '../topUp/paymentSlots';
import { runningPayments, type TopUpOutcome } from '../topUp/topUp';

export type PaymentExit = 'wallet' | 'back';

/** After these outcomes the user must not get back to a button that pays. */
export const isPaid = (outcome: TopUpOutcome) => outcome === 'credited' || outcome === 'notCredited';

/**
 * Closes a payment screen when its payment is finished, also if that happened in the wallet or in another tab.
 * `exitAfter` returns where to go: `wallet` replaces all screens that led to the payment.
 */
export function useLeaveAfterPayment(
  slot: PaymentSlot | undefined,
  exitAfter: (outcome: TopUpOutcome) => PaymentExit | undefined,
) {
  const { popTo, goBack } = useAppNavigation();
  const [exit, setExit] = useState<PaymentExit>();
  const onOutcome = useEffectEvent((outcome: TopUpOutcome) => setExit((earlier) => earlier ?? exitAfter(outcome)));
  useEffect(() => {
    if (!slot) return;
    return runningPayments().subscribe((running) => void running[slot.key]?.then((outcome) => onOutcome(outcome)));
  }, [slot]);

  // Only the focused screen navigates, or it would close another one.
  const hasLeft = useRef(false);
  useFocusEffect(() => {
    if (!exit || hasLeft.current) return;
    hasLeft.current = true;
    if (exit === 'wallet') popTo('ProfileBalance', { isAfterTopUp: true });
    else goBack();
  });

  return { isLeaving: !!exit, leave: setExit };
}
