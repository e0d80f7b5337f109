/*
 * Shows what a sponsorship costs next to the user's balance, and lets the user confirm it. Which
 * button appears depends on the opinion's sponsoring status and on whether the stored balance
 * covers the price. Each obstacle replaces the confirm button by a reason and a way on. Sending
 * the order is left to the `confirm` callback.
 */
import { StyleSheet, View } from 'react-native';
import { useBalance } from '@/core/coins/balance';
import { Coin } from '@/core/coins/Coin';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';
import { OfflineBadge } from '@/core/ui/OfflineBadge';
import { Sheet } from '@/core/ui/Sheet';
import { Text } from '@/core/ui/Text';
import { useInLanguage, useText } from '@/i18n/i18n';
import { priceOf } from './order';
import { ALREADY_SPONSORED, useSponsoringStatus } from './placeOrder';

type OfferProps = { sond_id: number; views: number; confirm: () => void };

export function ActionSheetConfirmSponsoring(props: OfferProps & { open: boolean; onClose: () => void }) {
  // `open` and `onClose` are only for the sheet. The rest goes to ConfirmButton as it is.
  const { open, onClose, ...offer } = props;
  const text = useText();
  const inLanguage = useInLanguage();
  const balance = useBalance();
  return (
    <Sheet open={open} onClose={onClose} title="Confirmation">
      <View style={styles.content}>
        <Text type="item" style={styles.centred}>
          {inLanguage('La sponsorisation de cette opinion pour ', 'The sponsorship of this opinion for ')}
          <Text weight="700">{`${offer.views}\u00a0${inLanguage('vues', 'views')}`}</Text>
          {inLanguage(' vous coutera ', ' will cost you ')}
          <Text weight="700">{`${priceOf(offer.views)}\u00a0coins`}</Text>.
        </Text>
        <View accessible style={styles.balance}>
          <Text>{text('profil:balance')}:</Text>
          <Coin />
          <Text type="heading">{balance ?? '…'}</Text>
        </View>
        <ConfirmButton {...offer} />
      </View>
    </Sheet>
  );
}

/** The button to confirm. If the user can't confirm, the reason and another button. */
function ConfirmButton({ sond_id, views, confirm }: OfferProps) {
  const text = useText();
  const inLanguage = useInLanguage();
  const { navigate, goBack } = useAppNavigation();
  const { status, reload } = useSponsoringStatus(sond_id);
  // An unknown balance counts as 0, although the sheet shows it as "…". The exact price is enough:
  // 3000 views cost 120 coins, so 120 is covered and 119 is not.
  const isCovered = (useBalance() ?? 0) >= priceOf(views);

  if (status === 'failed') {
    const reason = inLanguage('Votre solde n’a pas pu être vérifié.', 'Your balance could not be checked.');
    return <CannotConfirm reason={reason} buttonText={inLanguage('Réessayer', 'Try again')} onPress={reload} />;
  }
  // Tested before the balance, so that nobody is sent to buy coins for an opinion that can't be
  // sponsored again.
  if (status === 'sponsored') {
    return (
      <CannotConfirm
        reason={inLanguage(...ALREADY_SPONSORED)}
        buttonText={inLanguage('Retour à l’opinion', 'Back to the opinion')}
        onPress={goBack}
      />
    );
  }
  // The balance is judged only after the check has finished. While it is still waiting, the
  // disabled confirm button is shown instead of an offer to buy coins that might disappear again.
  if (status === 'ready' && !isCovered) {
    const reason = text('opinion:insufficientBalanceBuyCoinsAndTryAgain');
    return (
      <CannotConfirm reason={reason} buttonText={text('profil:buyCoins')} onPress={() => navigate('ProfileBalance')} />
    );
  }
  // Reached while the status is waiting, when the button is disabled, or when it is ready and the
  // balance is enough.
  return (
    <Button
      ignoresEarlyTaps
      text={text('opinion:confirm')}
      disabled={status === 'waiting'}
      onPress={confirm}
      style={styles.button}
    />
  );
}

/** The reason, also whether the phone is offline, and a button that leads on. */
function CannotConfirm({ reason, buttonText, onPress }: { reason: string; buttonText: string; onPress: () => void }) {
  const { quiet } = useTheme();
  return (
    <>
      <Text role="alert" weight="500" color={quiet} style={styles.centred}>
        {reason}
      </Text>
      <OfflineBadge />
      <Button variant="outlined" text={buttonText} onPress={onPress} style={styles.button} />
    </>
  );
}

const styles = StyleSheet.create({
  content: { paddingHorizontal: space.overlayEdge, gap: space.m },
  centred: { textAlign: 'center' },
  balance: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: space.s },
  button: { width: '100%' },
});
