import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { formatDate } from '@/core/format/dates';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import type { Transaction } from '@/core/records/wallet';
import { useSession } from '@/core/session/session';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useLanguage, useText } from '@/i18n/i18n';
import { getCoins, getTransactionType, isSpent } from './transactionText';
import { useMoneyColors } from './walletDisplay';

export const TransactionItem = memo(function TransactionItem({ transaction }: { transaction: Transaction }) {
  const text = useText();
  const language = useLanguage();
  const { navigate } = useAppNavigation();
  const { quiet, line } = useTheme();
  const { gained, spent } = useMoneyColors();
  const me = useSession(({ user }) => user.user_id);
  const { transac_id, transac_date, transac_amount } = transaction;

  return (
    <Touch
      pressEffect="highlight"
      onPress={() => navigate('TransactionDetails', { transac_id })}
      style={[styles.row, { borderColor: line }]}
    >
      <View style={styles.left}>
        <Text numberOfLines={2}>{getTransactionType(transaction, me, text)}</Text>
        <Text type="note" color={quiet} numberOfLines={2}>
          {formatDate(transac_date, 'DD MMMM YYYY HH:mm:ss', language)}
        </Text>
      </View>
      <View style={styles.right}>
        <Text weight="700" color={isSpent(transaction, me) ? spent : gained}>
          {getCoins(transaction, me)}
        </Text>
        <Text type="note">{`${transac_amount ?? ''}$`}</Text>
      </View>
    </Touch>
  );
});

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingHorizontal: space.screenEdge,
    paddingVertical: space.m,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  left: { width: '49%', gap: space.xs },
  right: { flex: 1, alignItems: 'flex-end', gap: space.xs },
});
