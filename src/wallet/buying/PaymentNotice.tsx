import { StyleSheet, View } from 'react-native';
import { formatDate } from '@/core/format/dates';
import type { PendingPayment, TopUp } from '@/core/records/wallet';
import { radius, space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';
import { ButtonRow } from '@/core/ui/ButtonRow';
import { Text } from '@/core/ui/Text';
import { useInLanguage, useLanguage, useText } from '@/i18n/i18n';
import { currencyOf } from '../prices';

/** "MTN MoMo · 617 XOF · 0501020304" */
export const paymentSummary = ({ payment_method, total, operator, devise, phoneNumber }: TopUp) =>
  `${payment_method.method_name} · ${total} ${currencyOf(operator, devise)} · ${phoneNumber}`;

type Props = { payment: PendingPayment; isBusy: boolean; onConfirm: () => void; onCancel: () => void };

/** Shows an unfinished payment, with buttons to continue or cancel it. */
export function PaymentNotice({ payment: { step, topUp, askedAt }, isBusy, onConfirm, onCancel }: Props) {
  const text = useText();
  const inLanguage = useInLanguage();
  const language = useLanguage();
  const { accent, quiet } = useTheme();
  const { method_name: method } = topUp.payment_method;
  const needsApproval = topUp.operator === 'mtn' || topUp.operator === 'moov';
  const date = formatDate(askedAt || null, 'DD MMM YYYY HH:mm', language); // older versions didn't store it
  const title = {
    chargeRequested: inLanguage('Résultat du paiement inconnu', 'Outcome of the payment not known'),
    started: text('profil:paymentAwaitingConfirmation'),
    paid: inLanguage('Paiement reçu, pas encore crédité', 'Payment received, not yet credited'),
  }[step];
  const advice = {
    chargeRequested: inLanguage(
      `Notez le montant, le numéro et l’heure, et demandez à ${method} si l’argent est parti avant de payer à nouveau.`,
      `Note the amount, the number and the time, and ask ${method} whether the money has gone before you pay again.`,
    ),
    started: undefined,
    paid: inLanguage(
      'Vous ne serez pas débité une seconde fois. Restez connecté à ce compte : nous réessayons à chaque ouverture.',
      'You won’t be charged a second time. Stay signed in to this account: we try again at each opening.',
    ),
  }[step];

  return (
    <View style={[styles.notice, { borderColor: accent }]}>
      <Text role="alert" weight="700">
        {title}
      </Text>
      <Text type="label">{paymentSummary(topUp)}</Text>
      {!!date && <Text type="label">{date}</Text>}
      {step === 'chargeRequested' && needsApproval && (
        <Text color={quiet}>
          {inLanguage(
            `Si ${method} vous demande de valider ce paiement, refusez.`,
            `If ${method} asks you to approve this payment, decline.`,
          )}
        </Text>
      )}
      {advice && <Text color={quiet}>{advice}</Text>}
      <ButtonRow>
        {step === 'chargeRequested' && <Button text={inLanguage('J’ai compris', 'I understand')} onPress={onCancel} />}
        {step === 'paid' && (
          <Button text={inLanguage('Réessayer', 'Try again')} disabled={isBusy} onPress={onConfirm} />
        )}
        {step === 'started' && (
          <>
            <Button
              variant="outlined"
              text={text('profil:cancelTheTransaction')}
              inactive={isBusy}
              onPress={onCancel}
            />
            <Button text={text('profil:confirmTheTransaction')} disabled={isBusy} onPress={onConfirm} />
          </>
        )}
      </ButtonRow>
    </View>
  );
}

const styles = StyleSheet.create({
  notice: {
    alignSelf: 'stretch',
    gap: space.xs,
    padding: space.l,
    paddingBottom: space.s,
    borderWidth: 1,
    borderRadius: radius.card,
  },
});
