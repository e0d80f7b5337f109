import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Coin } from '@/core/coins/Coin';
import type { TransactionMethod } from '@/core/records/wallet';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Text } from '@/core/ui/Text';
import { useText } from '@/i18n/i18n';
import { MethodLogo } from './MethodLogo';

type Props = {
  label?: string;
  value: string;
  /** Shown before the value, such as a logo. */
  before?: ReactNode;
  bold?: 'value' | 'both';
  numberOfLines?: number;
};

/** One line of a payment summary: label and value. */
export function DetailLine({ label, value, before, bold, numberOfLines }: Props) {
  const { quiet } = useTheme();
  return (
    <View accessible style={styles.line}>
      <Text color={quiet} weight={bold === 'both' ? '700' : '400'} style={styles.label}>
        {label}
      </Text>
      <View style={styles.right}>
        {before}
        <Text weight={bold ? '700' : '400'} numberOfLines={numberOfLines} style={styles.value}>
          {value}
        </Text>
      </View>
    </View>
  );
}

export function MethodLine({ method }: { method: TransactionMethod }) {
  const text = useText();
  const logo = <MethodLogo method={method} size={28} />;
  return <DetailLine label={text('profil:methodOfPayment')} before={logo} value={method.method_name} />;
}

export function CoinsLine({ value }: { value: string }) {
  return <DetailLine label="Coins" before={<Coin size={22} />} value={value} bold="value" />;
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: space.m, paddingVertical: space.m },
  label: { flex: 1 },
  right: { maxWidth: '60%', flexDirection: 'row', alignItems: 'center', gap: space.s },
  value: { flexShrink: 1, textAlign: 'right' },
});
