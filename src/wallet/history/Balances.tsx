import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useBalance } from '@/core/coins/balance';
import { Coin } from '@/core/coins/Coin';
import { storage } from '@/core/storage/storage';
import { useStored } from '@/core/storage/useStored';
import { space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';
import { Icon } from '@/core/ui/Icon';
import { IconButton } from '@/core/ui/IconButton';
import { Separator } from '@/core/ui/Separator';
import { Text } from '@/core/ui/Text';
import { useInLanguage, useText } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { OffersSheet } from '../buying/OffersSheet';
import { OpenPayments } from '../buying/OpenPayments';
import { DOLLAR_VALUES, dollarsWorth } from '../prices';
import { useMoneyColors } from './walletDisplay';

/** The "cash out" button is highlighted at exactly this count. */
const CASH_OUT_COUNT = 20000;

/** The header of the wallet: coins and likes with their value, and unfinished payments. */
export function Balances() {
  const text = useText();
  const { highlight } = useTheme();
  const coins = useBalance();
  const likes = useStored(storage.userLikes);
  const [isBuying, setBuying] = useState(false);

  return (
    <View style={styles.head}>
      <Heading text={text('profil:balance')} />
      <Balance
        of="coin"
        count={coins}
        word={coins !== undefined && coins <= 1 ? 'coin' : 'coins'}
        picture={<Coin size={35} />}
      >
        <Button text={text('profil:reload')} onPress={() => setBuying(true)} style={styles.button} />
      </Balance>
      <Balance
        of="like"
        count={likes}
        word="likes"
        picture={<Icon set="MaterialCommunityIcons" name="thumb-up" size={28} color={highlight} />}
      />
      <OpenPayments />
      <Heading text="Transactions" />
      <OffersSheet open={isBuying} onClose={() => setBuying(false)} />
    </View>
  );
}

function Heading({ text }: { text: string }) {
  return (
    <View style={styles.heading}>
      <Text role="heading" type="heading">
        {text}
      </Text>
      <Separator />
    </View>
  );
}

type BalanceProps = {
  of: keyof typeof DOLLAR_VALUES;
  /** Undefined until it is loaded. */
  count: number | undefined;
  word: string;
  picture: ReactNode;
  children?: ReactNode;
};

function Balance({ of, count, word, picture, children }: BalanceProps) {
  const text = useText();
  const inLanguage = useInLanguage();
  const { quiet } = useTheme();
  const { gained } = useMoneyColors();
  const rate = `1 ${of} = ${String(DOLLAR_VALUES[of]).replace('.', ',')}$ *\n\n*Not contractual, may vary`;
  const refusal = inLanguage(
    `Vos ${word} ne peuvent pas être encaissés dans l’application.`,
    `Your ${word} can’t be cashed out in the app.`,
  );
  const isHighlighted = count === CASH_OUT_COUNT;

  return (
    <View>
      <View style={styles.line}>
        <View style={styles.picture}>{picture}</View>
        <View style={styles.count}>
          <Text type="heading" style={styles.text}>
            {count === undefined ? word : `${count} ${word}`}
          </Text>
          <IconButton
            name="info"
            size={18}
            color={quiet}
            label={inLanguage(`Valeur d’un ${of}`, `Worth of a ${of}`)}
            onPress={() => showAlert('', rate)}
          />
        </View>
        {children}
      </View>
      <View style={styles.line}>
        <View style={styles.picture} />
        <Text type="lead" weight="700" color={gained} style={styles.count}>
          {count !== undefined && dollarsWorth(count, DOLLAR_VALUES[of])}
        </Text>
        <Button
          text={text('profil:cashOut')}
          inactive={!isHighlighted}
          onPress={() => showAlert('', refusal)}
          style={[styles.button, !isHighlighted && { backgroundColor: quiet }]}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  head: { gap: space.s, paddingHorizontal: space.screenEdge },
  heading: { gap: space.s, paddingTop: space.l },
  line: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  picture: { width: wp(35), alignItems: 'center' },
  count: { flex: 1, flexDirection: 'row', alignItems: 'center' },
  text: { flexShrink: 1 },
  button: { width: 'auto', minWidth: wp(120) },
});
