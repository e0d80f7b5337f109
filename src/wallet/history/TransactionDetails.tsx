import { type RouteProp, useRoute } from '@react-navigation/native';
import { useQuery } from '@tanstack/react-query';
import { StyleSheet } from 'react-native';
import { walletKeys } from '@/core/cache/keys';
import { formatDate } from '@/core/format/dates';
import type { RouteParams } from '@/core/navigation/routes';
import { fullName } from '@/core/people/person';
import type { Transaction } from '@/core/records/wallet';
import { space } from '@/core/theme/size';
import { FailedState } from '@/core/ui/FailedState';
import { Loading } from '@/core/ui/Loading';
import { Screen } from '@/core/ui/Screen';
import { Separator } from '@/core/ui/Separator';
import { useInLanguage, useLanguage, useText } from '@/i18n/i18n';
import { transactionDetails } from '../api';
import { CoinsLine, DetailLine, MethodLine } from '../DetailLine';
import { withFees } from '../prices';
import { coinsInDetail } from './transactionText';
import { useWalletTitle } from './walletDisplay';

export function TransactionDetails() {
  const text = useText();
  const walletTitle = useWalletTitle();
  const { transac_id } = useRoute<RouteProp<RouteParams, 'TransactionDetails'>>().params;
  const { data, isLoading, refetch } = useQuery({
    queryKey: walletKeys.transaction(transac_id),
    queryFn: ({ signal }) => transactionDetails(transac_id, signal),
  });

  // The title of the wallet, from which this screen opens, stays until the details are loaded.
  const title = isLoading ? walletTitle : text('profil:transactionDetails');

  return (
    <Screen title={title} scroll style={styles.content}>
      {data ? (
        <Lines transaction={data} />
      ) : isLoading ? (
        <Loading text={text('profil:loading')} />
      ) : (
        <FailedState onRetry={() => void refetch()} />
      )}
    </Screen>
  );
}

function Lines({ transaction }: { transaction: Transaction }) {
  const text = useText();
  const inLanguage = useInLanguage();
  const language = useLanguage();
  const { transac_merchand_order_id: order, transac_amount: amount, transac_date, method, receiver } = transaction;
  const charged = method && Number(method.method_fees) ? withFees(amount ?? 0, method.method_fees) : undefined;

  return (
    <>
      {!!order && <DetailLine label="Transaction ID" value={order} />}
      {method && <MethodLine method={method} />}
      <CoinsLine value={coinsInDetail(transaction)} />
      <DetailLine label={text('profil:price')} value={`${amount ?? ''}$`} bold="value" />
      {receiver && (
        <DetailLine label={inLanguage('Destinataire', 'Recipient')} value={fullName(receiver)} numberOfLines={1} />
      )}
      {charged && (
        <DetailLine label={`${text('profil:operatorFees')} (${method?.method_fees}%)`} value={`${charged.fees}$`} />
      )}
      <DetailLine label={text('profil:transactionDate')} value={formatDate(transac_date, 'DD MMMM YYYY', language)} />
      {!!Number(amount) && (
        <>
          <Separator />
          <DetailLine label={text('profil:transactionAmount')} value={`${charged?.total ?? amount}$`} bold="both" />
        </>
      )}
    </>
  );
}

const styles = StyleSheet.create({ content: { paddingHorizontal: space.screenEdge, paddingTop: space.s } });
